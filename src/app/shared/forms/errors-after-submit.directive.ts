import { Directive, ElementRef, inject, signal } from '@angular/core';
import { FieldTree, FormRoot } from '@angular/forms/signals';
import { ErrorStateMatcher } from '@angular/material/core';
import { focusFirstError } from './show-errors';

/**
 * Fields of a form show what is wrong with them once somebody has tried to submit it, and not while it is
 * still being filled in. The first of them gets the focus.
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

  /** For a button that stands outside the form. */
  showErrors(): void {
    this.submitted.set(true);
    focusFirstError(this.root.fieldTree(), this.element);
  }

  /** For a form that now asks for more: its new fields should not show errors yet. */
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
