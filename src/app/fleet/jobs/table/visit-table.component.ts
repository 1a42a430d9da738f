import type { Visit } from '../../../core/records/job';
import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  contentChildren,
  inject,
  input,
  linkedSignal,
  model,
  signal,
} from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { DisplayPriceComponent } from '../../../shared/price/display-price.component';
import { MatTableResponsiveDirective } from '../../../shared/widgets/mat-table-responsive.directive';
import { PagerService } from '../../../shared/widgets/pager.service';
import { CellDirective } from '../../list/cell.directive';
import { HeadingsComponent } from '../../list/headings.component';
import { ListTableComponent } from '../../list/list-table.component';
import { Marks, withMarks } from '../../list/marks';
import { Orders, rowsInOrder } from '../../list/order';
import { PageLinksComponent } from '../../list/page-links.component';
import { PAGE_SIZES, PageSizeComponent } from '../../list/page-size.component';
import { RowComponent } from '../../list/row.component';
import { SearchBoxComponent } from '../../list/search-box.component';
import { TickBoxComponent } from '../../list/tick-box.component';
import { ServicesListBottomSheetComponent } from './services-list-bottom-sheet.component';
import { isFound, keyOf, priceOf, VisitColumn } from './visit-list';

/**
 * A table of quotes or appointments that can be filtered and sorted, and shows one page at a time. On narrow windows
 * each row is a card. Columns with more than a text are passed as templates with `appCell`. The template named "notice"
 * is shown below its row.
 */
@Component({
  selector: 'app-visit-table',
  imports: [
    CellDirective,
    DisplayPriceComponent,
    HeadingsComponent,
    ListTableComponent,
    MatTableResponsiveDirective,
    NgTemplateOutlet,
    PageLinksComponent,
    PageSizeComponent,
    RowComponent,
    SearchBoxComponent,
    TickBoxComponent,
  ],
  templateUrl: './visit-table.component.html',
  styleUrl: './visit-table.component.scss',
})
export class VisitTableComponent<V extends Visit> {
  private readonly pagerService = inject(PagerService);
  private readonly bottomSheet = inject(MatBottomSheet);

  readonly visits = input.required<readonly V[]>();
  readonly columns = input.required<readonly VisitColumn[]>();
  /** Shows all rows, without a filter. */
  readonly whole = input(false, { transform: booleanAttribute });
  readonly filter = model('');
  /** The ids of the selected rows. Leave it out for a table without check boxes. */
  readonly selectedIds = model<Marks>();

  protected readonly cells = contentChildren<CellDirective<V>>(CellDirective);
  protected readonly notice = computed(
    () => this.cells().find((cell) => cell.appCell() === 'notice')?.template,
  );

  protected readonly orders = signal<Orders>([]);
  protected readonly pageSize = signal(25);
  private readonly sorted = computed(() => rowsInOrder(this.visits(), this.columns(), this.orders()));
  protected readonly found = computed(() => this.sorted().filter((visit) => isFound(visit, this.filter())));
  protected readonly page = linkedSignal({ source: this.filter, computation: () => 1 });
  protected readonly rows = computed(() =>
    this.whole() ? this.found() : this.pagerService.pageOf(this.found(), this.page(), this.pageSize()),
  );

  protected readonly isAllSelected = computed(
    () => this.rows().length > 0 && this.rows().every(({ id }) => this.selectedIds()?.has(id)),
  );

  protected readonly pageSizes = PAGE_SIZES;
  protected readonly keyOf = keyOf;
  protected readonly priceOf = priceOf;

  protected select(visit: V, isSelected: boolean): void {
    this.selectedIds.update((ids) => ids && withMarks(ids, [visit], isSelected));
  }

  /** Selects all shown rows in addition to others, or deselects everything. */
  protected selectRows(isSelected: boolean): void {
    this.selectedIds.update((ids) => (ids && isSelected ? withMarks(ids, this.rows(), true) : new Set()));
  }

  protected showServices(visit: V): void {
    this.bottomSheet.open(ServicesListBottomSheetComponent, { data: visit, ariaLabel: 'Services' });
  }
}
