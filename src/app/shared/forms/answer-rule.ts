import { pattern, required, SchemaPath } from '@angular/forms/signals';

/** An answer with something in it: blanks are none. */
export function answerRule(path: SchemaPath<string>): void {
  required(path);
  pattern(path, /\S/);
}
