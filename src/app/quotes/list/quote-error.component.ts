import { afterRenderEffect, Component, ElementRef, inject, input } from '@angular/core';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';

/** Shows at the top of a quote's card what went wrong. */
@Component({
  selector: 'app-quote-error',
  imports: [ErrorComponent],
  template: `
    @if (error(); as error) {
      <app-error [error]="error" />
    }
  `,
  host: { '[hidden]': '!error()' },
})
export class QuoteErrorComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly error = input.required<ErrorRecord | null>();

  constructor() {
    // After a press on a button at the bottom of the card, the error would be out of view.
    afterRenderEffect(() => {
      const isInUse = this.element.parentElement?.contains(document.activeElement);
      if (this.error() && isInUse) this.element.scrollIntoView({ block: 'center' });
    });
  }
}
