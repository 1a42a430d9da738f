import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { marked } from 'marked';

/** Returns the markup for a Markdown text. Bind it to `appFormattedText`. */
export function markdown(text: string | null | undefined): string {
  return marked.parse(text ?? '', { async: false });
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'markdown' })
export class MarkdownPipe implements PipeTransform {
  readonly transform = markdown;
}
