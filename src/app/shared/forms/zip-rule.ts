import { maxLength, minLength, pattern, required, SchemaPath } from '@angular/forms/signals';
import { ZIP_REGEXP } from '../../core/utilities/zip-codes';

/** Requires a complete zip code. `ConstantsService` knows how many digits it has. */
export function zipRule(path: SchemaPath<string>, length: () => number): void {
  required(path);
  pattern(path, ZIP_REGEXP);
  minLength(path, length);
  maxLength(path, length);
}
