import { afterRenderEffect, booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';

/**
 * For elements that appear after a press. The element takes the focus if the pressed button has disappeared or been
 * disabled, so that the keyboard and screen readers continue there. An element that is always there, such as a list's
 * heading, is given a value, and does the same whenever the value changes.
 */
@Directive({ selector: '[appTakesFocus]', host: { tabindex: '-1' } })
export class TakesFocusDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly appTakesFocus = input<unknown>('');
  /** Whoever works through a long list goes on from where they are: the page only scrolls when the list has ended. */
  readonly keepsPlace = input(false, { transform: booleanAttribute });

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

  /** Screen readers read an element that gets the focus, so announcing it as well would repeat it. */
  private takeFocus(): void {
    this.element.ariaLive = 'off';
    this.element.addEventListener('blur', () => (this.element.ariaLive = null), { once: true });
    this.element.focus({ preventScroll: this.keepsPlace() && this.isPageInView() });
  }

  /** Otherwise most of what is left in the window is the footer. */
  private isPageInView(): boolean {
    const page = this.element.closest('.page');
    return !!page && page.getBoundingClientRect().bottom > innerHeight / 2;
  }
}

/** A disabled button keeps the focus for a moment, but receives no keys. */
function isFocusLost(): boolean {
  const { activeElement, body } = document;
  return (
    !activeElement || activeElement === body || activeElement.matches(':disabled, [aria-disabled="true"]')
  );
}
