import { pattern, required, SchemaPath } from '@angular/forms/signals';

/** Requires an answer that does not consist of spaces only. */
export function answerRule(path: SchemaPath<string>): void {
  required(path);
  pattern(path, /\S/);
}
