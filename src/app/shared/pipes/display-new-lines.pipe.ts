import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Markup that shows a text's line breaks, to be bound to `innerHTML`. */
export function displayNewLines(text: string | null | undefined): string {
  return (text ?? '').replace(/\r\n?|\n/g, '<br>');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'displayNewLines' })
export class DisplayNewLinesPipe implements PipeTransform {
  readonly transform = displayNewLines;
}
