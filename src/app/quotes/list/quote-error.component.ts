import { afterRenderEffect, Component, ElementRef, inject, input } from '@angular/core';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';

/** What went wrong with a quote, at the head of its card. */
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
    // From a button at the bottom of the card the error would be out of view.
    afterRenderEffect(() => {
      const isInUse = this.element.parentElement?.contains(document.activeElement);
      if (this.error() && isInUse) this.element.scrollIntoView({ block: 'center' });
    });
  }
}
