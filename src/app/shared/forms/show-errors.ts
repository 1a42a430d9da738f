import type { FieldTree } from '@angular/forms/signals';

/** For forms whose button is their host's: the fields say what is missing, and the first of them gets the focus. */
export function showErrors(fields: FieldTree<unknown>): void {
  fields().markAsTouched();
  fields().errorSummary()[0]?.fieldTree().focusBoundControl();
}
