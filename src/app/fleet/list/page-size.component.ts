/*
 * Offers the page sizes in a select and writes the choice to the host's `pageSize`. The value of a
 * select is a text, so it is converted to a number first.
 */
import { Component, model } from '@angular/core';

/**
 * A host should begin with one of these, such as 25. For another number no option is marked as
 * selected.
 */
export const PAGE_SIZES = [5, 10, 25, 100];

/** Lets the user choose how many rows a page of a table has. */
@Component({
  selector: 'app-page-size',
  template: `
    <label>
      Rows per page
      <select #size (change)="pageSize.set(+size.value)">
        @for (option of options; track option) {
          <option [value]="option" [selected]="option === pageSize()">{{ option }}</option>
        }
      </select>
    </label>
  `,
  styles: `
    select {
      height: 36px;
      margin-inline-start: 4px;
      border: 1px solid var(--mat-sys-outline);
      border-radius: var(--mat-sys-corner-small);
      background: var(--mat-sys-surface);
      color: var(--mat-sys-on-surface);
      font: inherit;
    }
  `,
  host: { class: 'quiet' },
})
export class PageSizeComponent {
  readonly pageSize = model.required<number>();
  protected readonly options = PAGE_SIZES;
}
