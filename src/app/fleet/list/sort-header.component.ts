/*
 * Turns the head cell of a table into a button that emits the key of its column, and shows how the
 * table is ordered. The table passes its order in, `direction` compares it with this column, and
 * the result feeds both the icon and `aria-sort`. A press changes nothing here: the arrow follows
 * once the table passes a new order.
 */
import { Component, computed, input, output } from '@angular/core';
import { faSort, faSortDown, faSortUp } from '@fortawesome/free-solid-svg-icons';
import { IconComponent } from '../../shared/widgets/icon.component';
import type { Order } from './order';

const directions = {
  asc: { name: 'ascending', icon: faSortUp },
  desc: { name: 'descending', icon: faSortDown },
};

/** The head of a column that orders its table when it is pressed. */
@Component({
  selector: 'th[appSortHeader]',
  imports: [IconComponent],
  template: `
    <button type="button" class="column" (click)="pressed.emit(column())">
      <ng-content />
      <app-icon [icon]="direction()?.icon ?? unsorted" />
    </button>
  `,
  styleUrl: './column-button.scss',
  styles: `
    app-icon {
      color: var(--mat-sys-outline);
    }

    :host([aria-sort]) app-icon {
      color: var(--mat-sys-primary);
    }
  `,
  host: { scope: 'col', '[attr.aria-sort]': 'direction()?.name' },
})
export class SortHeaderComponent<Column extends string> {
  readonly column = input.required<Column>({ alias: 'appSortHeader' });
  /** That of the table, if it has any yet. */
  readonly order = input.required<Order<Column | null> | null | undefined>();
  readonly pressed = output<Column>();

  /**
   * Null unless the table is ordered by this column. The host then has no `aria-sort`, so the icon
   * also keeps its outline colour.
   */
  protected readonly direction = computed(() => {
    const order = this.order();
    return order?.column === this.column() ? directions[order.direction] : null;
  });
  protected readonly unsorted = faSort;
}
