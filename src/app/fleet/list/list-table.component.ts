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
 * A table for those who work with it all day: many rows in view, and a box to mark each. `tr[appHeadings]` and each
 * `tr[appRow]` have its columns. What is around it scrolls sideways.
 */
@Component({
  selector: 'table[appListTable]',
  template: `<ng-content />`,
  styleUrl: './list-table.component.scss',
  // The rows are its host's.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'list-table' },
})
export class ListTableComponent<Row> {
  readonly columns = input.required<readonly Column<Row>[]>({ alias: 'appListTable' });
  /** Without them no column can be pressed. */
  readonly orders = model<Orders>();
  /** The rows came in an order that people want back. */
  readonly hasOwnOrder = input(false, { transform: booleanAttribute });
  /** Those that somebody else has for its columns, also in place of its own. */
  readonly cells = input<readonly CellDirective<Row>[]>([]);

  private readonly ownCells = contentChildren<CellDirective<Row>>(CellDirective);
  private readonly ownHeadings = contentChildren(HeadingDirective);
  /** By the column's key, as the next ones. */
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
