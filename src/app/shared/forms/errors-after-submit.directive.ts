import { Directive, ElementRef, inject, signal } from '@angular/core';
import { FieldTree, FormRoot } from '@angular/forms/signals';
import { ErrorStateMatcher } from '@angular/material/core';
import { focusFirstError } from './show-errors';

/**
 * Makes a form show its errors only after the user has tried to submit it, and not while the user is still filling it
 * in. The first field with an error gets the focus.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector -- it belongs to every form that can be submitted
  selector: 'form[formRoot]',
  providers: [{ provide: ErrorStateMatcher, useExisting: ErrorsAfterSubmitDirective }],
  host: { '(submit)': 'showErrors()' },
})
export class ErrorsAfterSubmitDirective implements ErrorStateMatcher {
  private readonly root = inject<FormRoot<unknown>>(FormRoot);
  private readonly element = inject<ElementRef<HTMLFormElement>>(ElementRef).nativeElement;
  private readonly submitted = signal(false);

  /** To be called by a button outside the form. */
  showErrors(): void {
    this.submitted.set(true);
    focusFirstError(this.root.fieldTree(), this.element);
  }

  /** To be called when a form shows further fields: they should not show errors yet. */
  hideErrors(): void {
    this.submitted.set(false);
  }

  isErrorState(): boolean {
    return false;
  }

  isSignalErrorState(field: FieldTree<unknown> | null): boolean {
    return this.submitted() && !!field && field().invalid();
  }
}
