import type { FieldTree } from '@angular/forms/signals';

/** For forms whose button belongs to their host: shows all errors, and moves the focus to the first one. */
export function showErrors(fields: FieldTree<unknown>): void {
  fields().markAsTouched();
  fields().errorSummary()[0]?.fieldTree().focusBoundControl();
}
