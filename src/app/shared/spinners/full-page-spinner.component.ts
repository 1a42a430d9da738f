import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { LONGEST_ORDER, VidadiSpinnerComponent } from './vidadi-spinner.component';

/** In milliseconds. If it takes longer, the connection is probably the reason. */
const USUAL_WAIT = 20_000;

/**
 * Covers the whole window while its host shows it. Meanwhile the page below receives neither clicks nor keys.
 * Afterwards the focus returns to where it was. Set `brief` if the page is only loading something.
 */
@Component({
  selector: 'app-full-page-spinner',
  imports: [VidadiSpinnerComponent],
  template: `
    <dialog
      #cover
      aria-label="Please wait"
      tabindex="-1"
      [attr.role]="isNote() ? null : 'alertdialog'"
      [class.opaque]="opaque()"
      [class.note]="isNote()"
      (keydown)="stopKey($event)"
    >
      <div role="status">
        <h2><ng-content /></h2>
      </div>
      <app-vidadi-spinner [diameter]="isNote() ? 24 : 150" above />
      <p role="status">
        @if (isLong()) {
          This is taking longer than usual. Please check your connection.
        }
      </p>
    </dialog>
  `,
  styleUrl: './full-page-spinner.component.scss',
})
export class FullPageSpinnerComponent {
  private readonly cover = viewChild.required<ElementRef<HTMLDialogElement>>('cover');

  readonly opaque = input(false, { transform: booleanAttribute });

  readonly hidden = input(false, { transform: booleanAttribute });
  /** After 3 seconds the user can use the page, and a note on it says that something is still being loaded. */
  readonly brief = input(false, { transform: booleanAttribute });

  protected readonly isLong = signal(false);
  protected readonly isNote = signal(false);
  private covered: Element | null = null;
  /** A note is an open dialog, too, but the page behind it can be used. */
  private isModal = false;

  constructor() {
    afterRenderEffect(() => {
      const { nativeElement: cover } = this.cover();
      if (this.hidden()) cover.close();
      else if (this.isNote()) {
        cover.close();
        // Unlike `show()`, this doesn't move the focus.
        cover.open = true;
        this.isModal = false;
      } else if (!cover.open || !this.isModal) {
        cover.close();
        this.isModal = true;
        this.covered = document.activeElement;
        cover.showModal();
      }
    });
    effect((onCleanup) => {
      this.isLong.set(false);
      this.isNote.set(false);
      if (this.hidden()) return;
      const timers = [setTimeout(() => this.isLong.set(true), USUAL_WAIT)];
      if (this.brief()) timers.push(setTimeout(() => this.isNote.set(true), LONGEST_ORDER));
      onCleanup(() => timers.forEach(clearTimeout));
    });
    // When a dialog element is removed without being closed, the browser doesn't return the focus.
    inject(DestroyRef).onDestroy(() => {
      const isLost =
        this.cover().nativeElement.open && !this.isNote() && document.activeElement === document.body;
      if (!isLost || !(this.covered instanceof HTMLElement)) return;
      // If nothing had the focus, the Tab key would continue from the removed cover. To prevent this, the body gets the
      // focus for a moment.
      const isBody = this.covered === document.body;
      if (isBody) this.covered.tabIndex = -1;
      this.covered.focus({ preventScroll: true });
      if (isBody) this.covered.removeAttribute('tabindex');
    });
  }

  /** Stops all keys. Otherwise Escape would close the dialog below the cover, or the cover itself. */
  protected stopKey(event: KeyboardEvent): void {
    event.stopPropagation();
    if (event.key === 'Escape') event.preventDefault();
  }
}

/** Removes the cover at once. To be called before a question that can't wait. */
export function uncoverPage(): void {
  for (const cover of document.querySelectorAll<HTMLDialogElement>('app-full-page-spinner > dialog[open]'))
    cover.close();
}
