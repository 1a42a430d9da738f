import type { FieldTree } from '@angular/forms/signals';

/** Shows all errors of a form, and moves the focus to the first one. For forms whose button belongs to their host. */
export function showErrors(fields: FieldTree<unknown>): void {
  fields().markAsTouched();
  focusFirstError(fields);
}

/** Moves the focus to the first field with an error, and scrolls until the whole field is visible. */
export function focusFirstError(fields: FieldTree<unknown>, form?: HTMLElement): void {
  const field = fields().errorSummary()[0]?.fieldTree();
  // The page may contain the same form a second time further down. The focus goes to the field in the given form.
  const here = field?.formFieldBindings().find(({ element }) => form?.contains(element));
  if (here) here.focus();
  else field?.focusBoundControl();
  // The browser only scrolls to the line for typing. The message stands below the field.
  document.activeElement?.closest('mat-form-field, app-radio-field')?.scrollIntoView({ block: 'nearest' });
}
