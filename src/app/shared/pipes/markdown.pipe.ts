import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { marked } from 'marked';

/** The markup of a Markdown text, to be bound to `innerHTML`. */
export function markdown(text: string | null | undefined): string {
  return marked.parse(text ?? '', { async: false });
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'markdown' })
export class MarkdownPipe implements PipeTransform {
  readonly transform = markdown;
}
