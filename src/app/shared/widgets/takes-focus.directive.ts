import { afterRenderEffect, booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';

/**
 * For elements that appear after a press. If the pressed button has disappeared or was disabled, the element takes the
 * focus, so that the keyboard and screen readers continue there. An element that is always there, such as the heading
 * of a list, needs a value: it takes the focus in the same way whenever the value changes.
 */
@Directive({ selector: '[appTakesFocus]', host: { tabindex: '-1' } })
export class TakesFocusDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly appTakesFocus = input<unknown>('');
  /** For users who work through a long list: they stay where they are, and the page scrolls only if the list has ended. */
  readonly keepsPlace = input(false, { transform: booleanAttribute });

  constructor() {
    let isFirst = true;
    afterRenderEffect({
      read: () => {
        const appears = this.appTakesFocus() === '';
        if (appears || !isFirst)
          takeLostFocus(this.element, { preventScroll: this.keepsPlace() && this.isPageInView() });
        isFirst = false;
      },
    });
  }

  /** If the window shows more of the footer than of the page, the page has to scroll. */
  private isPageInView(): boolean {
    const page = this.element.closest('.page');
    return !!page && page.getBoundingClientRect().bottom > innerHeight / 2;
  }
}

/** Moves the focus to an element if the pressed button has disappeared or was disabled. */
export function takeLostFocus(element: HTMLElement | null, options?: FocusOptions): void {
  if (!element || !isFocusLost()) return;
  // Screen readers read an element that gets the focus. If it were also announced, they would read it twice.
  element.ariaLive = 'off';
  element.addEventListener('blur', () => (element.ariaLive = null), { once: true });
  element.focus(options);
}

/** A disabled button keeps the focus for a moment, but receives no keys. */
function isFocusLost(): boolean {
  const { activeElement, body } = document;
  return (
    !activeElement || activeElement === body || activeElement.matches(':disabled, [aria-disabled="true"]')
  );
}
