import {
  afterRenderEffect,
  Component,
  effect,
  ElementRef,
  inject,
  input,
  model,
  ViewEncapsulation,
} from '@angular/core';
import { Subject } from 'rxjs';
import { DialogHistory } from '../../shared/modal/dialog-history';

/**
 * A menu that covers the window under the header. Its entries are links and buttons with an icon before the text. An
 * entry that opens another panel ends with an icon of the class "chevron".
 */
@Component({
  selector: 'app-overlay-menu',
  template: '<nav aria-label="Menu"><ng-content /></nav>',
  styleUrl: './overlay-menu.component.scss',
  // The styles also apply to the entries, which other components place into this one.
  encapsulation: ViewEncapsulation.None,
  host: {
    class: 'on-brand',
    '[class.open]': 'open()',
    '[inert]': '!open()',
    '(focusout)': 'leave($event)',
    '(keydown.escape)': 'escape()',
  },
})
export class OverlayMenuComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly open = model.required<boolean>();
  /** The name of the open panel. Panels replace each other in place. */
  readonly panel = input.required<string>();

  constructor() {
    const dialogHistory = inject(DialogHistory);
    effect((onCleanup) => {
      if (!this.open()) return;
      const closed = new Subject<void>();
      dialogHistory.add({ beforeClosed: () => closed, close: () => this.open.set(false) });
      onCleanup(() => closed.next());
    });
    let former: string | null = null;
    afterRenderEffect(() => {
      const shown = this.open() ? this.panel() : null;
      // The pressed entry has disappeared with its panel, and the focus would be lost with it.
      if (former !== null && shown !== null && shown !== former)
        this.element.querySelector<HTMLElement>('a, button')?.focus();
      former = shown;
    });
  }

  protected escape(): void {
    document.querySelector<HTMLElement>(`[aria-controls="${this.element.id}"]`)?.focus();
    this.open.set(false);
  }

  /** Closes the menu when the keyboard leaves it, because the next element lies under it. */
  protected leave({ relatedTarget }: FocusEvent): void {
    const next = relatedTarget as Element | null;
    if (next && !this.element.contains(next) && !next.closest('#header')) this.open.set(false);
  }
}
