import { maxLength, minLength, pattern, required, SchemaPath } from '@angular/forms/signals';
import { ZIP_REGEXP } from '../../core/utilities/zip-codes';

/** A complete zip code. How many digits that takes, `ConstantsService` knows. */
export function zipRule(path: SchemaPath<string>, length: () => number): void {
  required(path);
  pattern(path, ZIP_REGEXP);
  minLength(path, length);
  maxLength(path, length);
}
