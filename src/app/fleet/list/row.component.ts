/*
 * Fills a table row with a cell for each column of the surrounding table. A template registered
 * under the column's key gets the record as its implicit variable; without one, the cell shows
 * what `textOf` returns.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input } from '@angular/core';
import { textOf } from './column';
import { ListTableComponent } from './list-table.component';

/** A row of a table. It shows one record in the table's columns. */
@Component({
  selector: 'tr[appRow]',
  imports: [NgTemplateOutlet],
  template: `
    <ng-content />
    @for (column of table.columns(); track column.key) {
      <td [class]="'breaks-' + column.breaks" [attr.data-column-name]="column.name">
        @if (table.cellTemplates().get(column.key); as template) {
          <div><ng-container *ngTemplateOutlet="template; context: { $implicit: row() }" /></div>
        } @else {
          {{ textOf(column, row()) }}
        }
      </td>
    }
  `,
})
export class RowComponent<Row> {
  /**
   * Rows and headings read the same `columns` signal, which keeps their cells aligned.
   */
  protected readonly table = inject<ListTableComponent<Row>>(ListTableComponent);
  readonly row = input.required<Row>({ alias: 'appRow' });

  protected readonly textOf = textOf;
}
