import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';

/**
 * Stands on what a press opens: it takes the focus as it appears if the pressed button is gone or disabled by then, so
 * that keyboard and screen reader go on from there. What is there all the time, such as a list's heading, is given a
 * value, and does the same whenever that changes.
 */
@Directive({ selector: '[appTakesFocus]', host: { tabindex: '-1' } })
export class TakesFocusDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly appTakesFocus = input<unknown>('');

  constructor() {
    let isFirst = true;
    afterRenderEffect({
      read: () => {
        const appears = this.appTakesFocus() === '';
        if ((appears || !isFirst) && isFocusLost()) this.takeFocus();
        isFirst = false;
      },
    });
  }

  /** The focus has it read aloud, so an announcement would say it a second time. */
  private takeFocus(): void {
    this.element.ariaLive = 'off';
    this.element.addEventListener('blur', () => (this.element.ariaLive = null), { once: true });
    this.element.focus();
  }
}

/** A button that is disabled keeps the focus for a moment, but no keys reach it. */
function isFocusLost(): boolean {
  const { activeElement, body } = document;
  return (
    !activeElement || activeElement === body || activeElement.matches(':disabled, [aria-disabled="true"]')
  );
}
