import { Injectable, Pipe, PipeTransform } from '@angular/core';

// Matches each "<", and the rest of the tag if there is one. Attributes need values: "<small leak>" is no tag.
const TAG = /<(\/?([a-z][a-z0-9]*)(?:\s+[\w-]+=(?:"[^"]*"|'[^']*'|[^\s"'<>]+))*\s*\/?>)?/gi;

/**
 * Returns markup that shows the line breaks of a text. Bind it to `appFormattedText`. A "<" that doesn't begin an element
 * stays text.
 */
export function displayNewLines(text: string | null | undefined): string {
  return (text ?? '')
    .replace(TAG, (tag, rest = '', name = '') => (name && isElement(name) ? tag : `&lt;${rest}`))
    .replace(/\r\n?|\n/g, '<br>');
}

const isElement = (name: string) => !(document.createElement(name) instanceof HTMLUnknownElement);

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'displayNewLines' })
export class DisplayNewLinesPipe implements PipeTransform {
  readonly transform = displayNewLines;
}
