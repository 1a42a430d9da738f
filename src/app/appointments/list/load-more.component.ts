import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import type { AnyPagedList } from './paged-list';

/** Shows a button that loads more of a list, and a spinner while the list is loading. */
@Component({
  selector: 'app-load-more',
  imports: [MatButton, VidadiSpinnerComponent],
  template: `
    @if (list().entries().length > 0 && !list().endReached()) {
      <button matButton="outlined" type="button" (click)="pressed.emit()">Load more ...</button>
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
}
