import {
  booleanAttribute,
  Component,
  computed,
  contentChildren,
  input,
  model,
  ViewEncapsulation,
} from '@angular/core';
import { CellDirective, HeadingDirective } from './cell.directive';
import type { Column } from './column';
import { Orders, pressColumn } from './order';

/**
 * A dense table for people who use it all day, with a check box in each row. Its columns also apply to
 * `tr[appHeadings]` and each `tr[appRow]`. The container scrolls sideways.
 */
@Component({
  selector: 'table[appListTable]',
  template: `<ng-content />`,
  styleUrl: './list-table.component.scss',
  // The styles also apply to the rows, which belong to the host.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'list-table' },
})
export class ListTableComponent<Row> {
  readonly columns = input.required<readonly Column<Row>[]>({ alias: 'appListTable' });
  /** The present order. Without it, no column can be sorted. */
  readonly orders = model<Orders>();
  /** Whether the rows have an order of their own that users may want back. */
  readonly hasOwnOrder = input(false, { transform: booleanAttribute });
  /** Templates that the host passes on. They replace the table's own. */
  readonly cells = input<readonly CellDirective<Row>[]>([]);

  private readonly ownCells = contentChildren<CellDirective<Row>>(CellDirective);
  private readonly ownHeadings = contentChildren(HeadingDirective);
  /** The templates of the cells, by the column's key. Those of the headings follow below. */
  readonly cellTemplates = computed(
    () => new Map([...this.ownCells(), ...this.cells()].map((cell) => [cell.appCell(), cell.template])),
  );
  readonly headingTemplates = computed(
    () => new Map(this.ownHeadings().map((heading) => [heading.appHeading(), heading.template])),
  );

  press(column: string): void {
    this.orders.update((orders) => orders && pressColumn(orders, column, this.hasOwnOrder()));
  }
}
