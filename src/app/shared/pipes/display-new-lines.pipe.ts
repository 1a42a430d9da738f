import { Injectable, Pipe, PipeTransform } from '@angular/core';

// An element's name, and attributes that have values: "<small leak>" is no element.
const TAG = /<(\/?([a-z][a-z0-9]*)(?:\s+[\w-]+=(?:"[^"]*"|'[^']*'|[^\s"'<>]+))*\s*\/?>)?/gi;

/** Markup that shows a text's line breaks, to be bound to `innerHTML`. A "<" that begins no element stays text. */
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
