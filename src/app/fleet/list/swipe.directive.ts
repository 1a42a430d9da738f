import { Directive, output } from '@angular/core';

/** In pixels: less is a tap, or a finger that isn't quite still. */
const SHORTEST_SWIPE = 30;

/** Tells in which direction a finger or the mouse has wiped across the element. That presses nothing below it. */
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

  /** Letting go of the mouse is a click on what it has left and come back to. */
  private swallowClick(): void {
    const swallow = (event: Event) => {
      event.stopPropagation();
      event.preventDefault();
    };
    addEventListener('click', swallow, { capture: true, once: true });
    setTimeout(() => removeEventListener('click', swallow, { capture: true }));
  }
}
