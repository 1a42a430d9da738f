import type { FieldTree } from '@angular/forms/signals';

/** For forms whose button belongs to their host: shows all errors, and moves the focus to the first one. */
export function showErrors(fields: FieldTree<unknown>): void {
  fields().markAsTouched();
  focusFirstError(fields);
}

/** Moves the focus to the first field with an error, and shows it whole. */
export function focusFirstError(fields: FieldTree<unknown>, form?: HTMLElement): void {
  const field = fields().errorSummary()[0]?.fieldTree();
  // The page may show the same form a second time further down. The focus goes to the field in this one.
  const here = field?.formFieldBindings().find(({ element }) => form?.contains(element));
  if (here) here.focus();
  else field?.focusBoundControl();
  // The browser only shows the line in which somebody would type. The message stands below the field.
  document.activeElement?.closest('mat-form-field, app-radio-field')?.scrollIntoView({ block: 'nearest' });
}
