import { pattern, required, SchemaPath } from '@angular/forms/signals';

/** Requires an answer that contains more than spaces. */
export function answerRule(path: SchemaPath<string>): void {
  required(path);
  pattern(path, /\S/);
}
