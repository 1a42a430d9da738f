import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Shortens a text that has more than the given number of characters. */
export function truncateText(text: string | null | undefined, length = 30): string {
  const characters = [...(text ?? '')];
  if (characters.length <= length) return characters.join('');
  return `${characters
    .slice(0, length - 1)
    .join('')
    .trimEnd()}…`;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'truncateText' })
export class TruncateTextPipe implements PipeTransform {
  readonly transform = truncateText;
}
