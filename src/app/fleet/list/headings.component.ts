/*
 * Draws a heading cell for each column of the surrounding `ListTableComponent`. The row holds no
 * order of its own: a press goes to the table, which updates `orders`, and `headings` is computed
 * again from that. A heading template takes precedence over the sort button, so such a column has
 * no button here even if it has a value.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { faSort } from '@fortawesome/free-solid-svg-icons/faSort';
import { faSortDown } from '@fortawesome/free-solid-svg-icons/faSortDown';
import { faSortUp } from '@fortawesome/free-solid-svg-icons/faSortUp';
import { IconComponent } from '../../shared/widgets/icon.component';
import type { Column } from './column';
import { ListTableComponent } from './list-table.component';

/**
 * The keys match `Order.direction`. The names are written to `aria-sort`, so they have to remain
 * values which that attribute knows.
 */
const directions = {
  asc: { name: 'ascending', icon: faSortUp },
  desc: { name: 'descending', icon: faSortDown },
};

/** The headings of a table's columns. A column with a value orders the table when it is pressed. */
@Component({
  selector: 'tr[appHeadings]',
  imports: [IconComponent, NgTemplateOutlet],
  template: `
    <ng-content />
    @for (heading of headings(); track heading.key) {
      @if (heading.template) {
        <th scope="col"><ng-container *ngTemplateOutlet="heading.template" /></th>
      } @else if (heading.isSortable) {
        <th scope="col" [attr.aria-sort]="heading.direction?.name">
          <button type="button" class="column" (click)="table.press(heading.key)">
            {{ heading.name }}
            <app-icon [icon]="heading.direction?.icon ?? unsorted" />
          </button>
        </th>
      } @else if (heading.name) {
        <th scope="col">{{ heading.name }}</th>
      } @else {
        <td></td>
      }
    }
  `,
})
export class HeadingsComponent {
  protected readonly table = inject<ListTableComponent<unknown>>(ListTableComponent);

  protected readonly headings = computed(() => {
    // Undefined if the host gave no orders, and then no column is sortable. An empty array still
    // allows sorting.
    const orders = this.table.orders();
    // Only the column pressed last shows a direction. After "year" and then "make", the year still
    // decides between equal makes, but has the unsorted icon.
    const order = orders?.at(-1);
    return this.table.columns().map(({ key, name, value }: Column<unknown>) => ({
      key,
      name,
      isSortable: !!orders && !!value,
      direction: order?.column === key ? directions[order.direction] : null,
      template: this.table.headingTemplates().get(key),
    }));
  });
  protected readonly unsorted = faSort;
}
