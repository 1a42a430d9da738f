import { Directive, inject, input, TemplateRef } from '@angular/core';

interface CellContext<Row> {
  readonly $implicit: Row;
}

/**
 * The template for the cells of a column that show more than a text: `<ng-template appCell="status"
 * [appCellOf]="visits()" let-visit>`. `appCellOf` only gives the template the type of its rows.
 */
@Directive({ selector: 'ng-template[appCell]' })
export class CellDirective<Row> {
  readonly appCell = input.required<string>();
  readonly appCellOf = input<readonly Row[]>();
  readonly template = inject<TemplateRef<CellContext<Row>>>(TemplateRef);

  static ngTemplateContextGuard<Row>(_: CellDirective<Row>, context: unknown): context is CellContext<Row> {
    return !!context;
  }
}

/** The template for the heading of a column. */
@Directive({ selector: 'ng-template[appHeading]' })
export class HeadingDirective {
  readonly appHeading = input.required<string>();
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}
