import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input } from '@angular/core';
import { textOf } from './column';
import { ListTableComponent } from './list-table.component';

/** What a table's columns say of one of its records. */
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
  protected readonly table = inject<ListTableComponent<Row>>(ListTableComponent);
  readonly row = input.required<Row>({ alias: 'appRow' });

  protected readonly textOf = textOf;
}
