import { Component, ElementRef, inject, linkedSignal, viewChild } from '@angular/core';
import { CurrentPage } from '../current-page';

/** An entry of the header that opens a list while the mouse is over it, or when it is pressed. */
@Component({
  selector: 'app-drop-down',
  template: `
    <button #button type="button" [attr.aria-expanded]="open()">
      <ng-content select="[dropDownLabel]" />
      <svg viewBox="0 0 10 6" aria-hidden="true"><path d="m1 1 4 4 4-4" /></svg>
    </button>
    <div class="list" [hidden]="!open()"><ng-content /></div>
  `,
  styleUrl: './drop-down.component.scss',
  host: {
    '(pointerenter)': 'hover($event, true)',
    '(pointerleave)': 'hover($event, false)',
    '(click)': 'press($event)',
    '(focusout)': 'leave($event)',
    '(document:pointerdown)': 'pressElsewhere($event)',
    '(keydown.escape)': 'escape()',
  },
})
export class DropDownComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly button = viewChild.required<ElementRef<HTMLButtonElement>>('button');

  protected readonly open = linkedSignal({
    source: inject(CurrentPage).address,
    computation: () => false,
  });

  protected hover({ pointerType }: PointerEvent, inside: boolean): void {
    if (pointerType === 'mouse') this.open.set(inside);
  }

  protected press(event: Event): void {
    const choseLink = (event.target as Element).closest('a') !== null;
    // A mouse has already opened the list by hovering, so its click must not close it.
    const byMouse = (event as PointerEvent).pointerType === 'mouse';
    this.open.update((open) => !choseLink && (byMouse || !open));
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    if (relatedTarget && !this.element.contains(relatedTarget as Node)) this.open.set(false);
  }

  /** Closes the list after a tap outside. Such a tap neither moves a mouse away nor changes the focus. */
  protected pressElsewhere({ target }: Event): void {
    if (!this.element.contains(target as Node)) this.open.set(false);
  }

  protected escape(): void {
    if (!this.open()) return;
    this.button().nativeElement.focus();
    this.open.set(false);
  }
}
