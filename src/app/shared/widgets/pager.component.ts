import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { Pager } from './pager.service';

/** Shows buttons for the pages of a long list. It shows nothing if there is only one page. */
@Component({
  selector: 'app-pager',
  imports: [MatButton],
  template: `
    @if (pager().pages.length > 0) {
      @let current = pager().currentPage;
      @let last = pager().totalPages;
      <nav [attr.aria-label]="label()">
        <!-- A disabled button keeps the focus, so that the keyboard doesn't lose its place on the first or last page.
             -->
        <button
          matButton
          type="button"
          disabledInteractive
          [disabled]="current === 1"
          (click)="pageChange.emit(1)"
        >
          First
        </button>
        <button
          matButton
          type="button"
          disabledInteractive
          [disabled]="current === 1"
          (click)="step(current - 1)"
        >
          Previous
        </button>
        @for (page of pager().pages; track page) {
          <button
            [matButton]="page === current ? 'tonal' : 'text'"
            type="button"
            [attr.aria-current]="page === current ? 'page' : null"
            (click)="pageChange.emit(page)"
          >
            {{ page }}
          </button>
        }
        <button
          matButton
          type="button"
          disabledInteractive
          [disabled]="current === last"
          (click)="step(current + 1)"
        >
          Next
        </button>
        <button
          matButton
          type="button"
          disabledInteractive
          [disabled]="current === last"
          (click)="pageChange.emit(last)"
        >
          Last
        </button>
      </nav>
    }
  `,
  styles: `
    nav {
      // The number of the present page is as wide as the others, so that nothing moves from page to page.
      --mat-button-tonal-horizontal-padding: 12px;
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;

      // Two of these buttons fit in one row on a phone.
      @media (width < 768px) {
        --mat-button-text-horizontal-padding: 4px;
        --mat-button-tonal-horizontal-padding: 4px;
      }
    }

    button {
      min-width: 40px;
    }
  `,
})
export class PagerComponent {
  readonly pager = input.required<Pager>();
  /** The name of the list, for users who can't see it. */
  readonly label = input.required<string>();
  /** Emits the wanted page. It may lie before the first page or after the last one. */
  readonly pageChange = output<number>();
  /** The user has pressed "Next" or "Previous". */
  readonly stepped = output();

  protected step(page: number): void {
    this.pageChange.emit(page);
    this.stepped.emit();
  }
}
