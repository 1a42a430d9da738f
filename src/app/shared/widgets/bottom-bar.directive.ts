import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

const HEIGHT = '--vidadi-bar-height';

/**
 * For buttons that stay at the bottom of the window while the page scrolls. Messages, and fields that get the focus, stop
 * above them.
 */
@Directive({ selector: '[appBottomBar]', host: { class: 'bottom-bar' } })
export class BottomBarDirective {
  constructor() {
    const bar = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const { style } = bar.ownerDocument.documentElement;
    const destroyRef = inject(DestroyRef);
    // The bar becomes higher when its buttons need several lines, for instance with large text.
    afterNextRender(() => {
      const observer = new ResizeObserver(() => style.setProperty(HEIGHT, `${bar.offsetHeight}px`));
      observer.observe(bar);
      destroyRef.onDestroy(() => {
        observer.disconnect();
        style.removeProperty(HEIGHT);
      });
    });
  }
}
