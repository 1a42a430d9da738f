import { Directive, inject, input, TemplateRef } from '@angular/core';
import type { Visit } from './visit-list';

interface CellContext<V> {
  readonly $implicit: V;
}

/**
 * What a table of visits shows in one of its columns: `<ng-template appCell="status" [appCellOf]="visits()" let-visit>`.
 * The list only tells the template the type of its record.
 */
@Directive({ selector: 'ng-template[appCell]' })
export class CellDirective<V extends Visit> {
  readonly appCell = input.required<string>();
  readonly appCellOf = input<readonly V[]>();
  readonly template = inject<TemplateRef<CellContext<V>>>(TemplateRef);

  static ngTemplateContextGuard<V extends Visit>(
    _: CellDirective<V>,
    context: unknown,
  ): context is CellContext<V> {
    return !!context;
  }
}
