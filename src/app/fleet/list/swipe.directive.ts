import { Directive, output } from '@angular/core';

/** The length of the shortest swipe, in pixels. A shorter one is a tap with a finger that didn't stay still. */
const SHORTEST_SWIPE = 30;

/**
 * Reports the direction of a swipe with a finger or the mouse. A swipe does not count as a press on what lies below.
 */
@Directive({
  selector: '[appSwipe]',
  host: {
    '[style.touch-action]': '"pan-y"',
    '(pointerdown)': 'begin($event)',
    '(pointerup)': 'end($event)',
    '(pointercancel)': 'start = null',
  },
})
export class SwipeDirective {
  readonly appSwipe = output<'left' | 'right'>();

  protected start: PointerEvent | null = null;

  protected begin(event: PointerEvent): void {
    this.start = event.isPrimary ? event : null;
  }

  protected end(event: PointerEvent): void {
    if (!this.start) return;
    const across = event.clientX - this.start.clientX;
    const down = event.clientY - this.start.clientY;
    this.start = null;
    if (Math.abs(across) < SHORTEST_SWIPE || Math.abs(across) < 2 * Math.abs(down)) return;
    this.swallowClick();
    this.appSwipe.emit(across < 0 ? 'left' : 'right');
  }

  /**
   * Ignores the click that follows a swipe: when the mouse button is released, the browser reports a click if the
   * pointer is over the same element again.
   */
  private swallowClick(): void {
    const swallow = (event: Event) => {
      event.stopPropagation();
      event.preventDefault();
    };
    addEventListener('click', swallow, { capture: true, once: true });
    setTimeout(() => removeEventListener('click', swallow, { capture: true }));
  }
}
