import { afterRenderEffect, Component, ElementRef, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { takeLostFocus } from '../../shared/widgets/takes-focus.directive';
import type { AnyPagedList } from './paged-list';

/** Shows a button that loads more of a list, and a spinner while the list is loading. */
@Component({
  selector: 'app-load-more',
  imports: [MatButton, VidadiSpinnerComponent],
  template: `
    @if (list().entries().length > 0 && !list().endReached()) {
      <button matButton="outlined" type="button" (click)="press()">Load more ...</button>
    }
    @if (list().busy()) {
      <app-vidadi-spinner />
    }
  `,
  styles: `
    :host:empty {
      display: none;
    }

    button {
      width: 100%;
    }

    app-vidadi-spinner {
      padding-top: var(--vidadi-space);
    }
  `,
})
export class LoadMoreComponent {
  readonly list = input.required<AnyPagedList>();
  readonly pressed = output();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The last entry when the button was pressed. */
  private formerLast: Element | null = null;

  constructor() {
    afterRenderEffect({
      read: () => {
        this.list().entries();
        const firstNew = this.formerLast?.nextElementSibling;
        if (!firstNew || firstNew === this.element) return;
        // The button disappears with the end of the list.
        takeLostFocus(firstNew.querySelector('mat-expansion-panel-header'));
        this.formerLast = null;
      },
    });
  }

  protected press(): void {
    this.formerLast = this.element.previousElementSibling;
    this.pressed.emit();
  }
}
