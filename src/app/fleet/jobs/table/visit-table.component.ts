import { DatePipe, NgTemplateOutlet } from '@angular/common';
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
import { faMagnifyingGlass } from '@fortawesome/free-solid-svg-icons';
import { DisplayPriceComponent } from '../../../shared/price/display-price.component';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { MatTableResponsiveDirective } from '../../../shared/widgets/mat-table-responsive.directive';
import { PagerService } from '../../../shared/widgets/pager.service';
import { Marks, withMarks } from '../../list/marks';
import { PageLinksComponent } from '../../list/page-links.component';
import { PAGE_SIZES, PageSizeComponent } from '../../list/page-size.component';
import { SortHeaderComponent } from '../../list/sort-header.component';
import { TickBoxComponent } from '../../list/tick-box.component';
import { CellDirective } from './cell.directive';
import { ServicesListBottomSheetComponent } from './services-list-bottom-sheet.component';
import {
  detailsOf,
  isFound,
  keyOf,
  pressColumn,
  sortVisits,
  Visit,
  VisitDetails,
  VisitOrder,
} from './visit-list';

export interface VisitColumn {
  readonly key: keyof VisitDetails | 'service' | 'status' | 'actions';
  readonly name: string;
}

/** Those that quotes and appointments have in common. */
export const VISIT_COLUMNS: readonly VisitColumn[] = [
  { key: 'vehicleLabel', name: 'Vehicle Label' },
  { key: 'vehicleDisplayName', name: 'Vehicle Info' },
  { key: 'userDisplayName', name: 'Requested by' },
  { key: 'approvalName', name: 'Approved by' },
  { key: 'service', name: 'Services' },
  { key: 'total', name: 'Price' },
];

/**
 * Quotes or appointments, one under the other: filtered, in the order that somebody wants, one page at a time. On
 * narrow windows each is a card. Columns that are more than a text come as templates, with `appCell`; the one named
 * "notice" stands below its row.
 */
@Component({
  selector: 'app-visit-table',
  imports: [
    DatePipe,
    DisplayPriceComponent,
    IconComponent,
    MatTableResponsiveDirective,
    NgTemplateOutlet,
    PageLinksComponent,
    PageSizeComponent,
    SortHeaderComponent,
    TickBoxComponent,
  ],
  templateUrl: './visit-table.component.html',
  styleUrls: ['../../list/dense-table.scss', './visit-table.component.scss'],
})
export class VisitTableComponent<V extends Visit> {
  private readonly pagerService = inject(PagerService);
  private readonly bottomSheet = inject(MatBottomSheet);

  readonly visits = input.required<readonly V[]>();
  readonly columns = input.required<readonly VisitColumn[]>();
  /** Shows all of them, without a filter. */
  readonly whole = input(false, { transform: booleanAttribute });
  readonly filter = model('');
  /** The ids of those that are ticked. Without it there are no boxes. */
  readonly selectedIds = model<Marks>();

  private readonly cells = contentChildren<CellDirective<V>>(CellDirective);
  protected readonly templates = computed(
    () => new Map(this.cells().map((cell) => [cell.appCell(), cell.template])),
  );

  protected readonly order = signal<VisitOrder | null>(null);
  protected readonly pageSize = signal(25);
  private readonly sorted = computed(() => sortVisits(this.visits(), this.order()));
  protected readonly found = computed(() => this.sorted().filter((visit) => isFound(visit, this.filter())));
  protected readonly page = linkedSignal({ source: this.filter, computation: () => 1 });
  protected readonly rows = computed(() => {
    const onPage = this.pagerService.pageOf(this.found(), this.page(), this.pageSize());
    return (this.whole() ? this.found() : onPage).map((visit) => ({
      visit,
      key: keyOf(visit),
      details: detailsOf(visit),
      others: (visit.services?.length ?? 1) - 1,
    }));
  });

  protected readonly isAllSelected = computed(
    () => this.rows().length > 0 && this.rows().every(({ visit }) => this.selectedIds()?.has(visit.id)),
  );

  protected readonly pageSizes = PAGE_SIZES;
  protected readonly isSortable = isSortable;
  protected readonly icons = { search: faMagnifyingGlass };

  protected press(column: keyof VisitDetails): void {
    this.order.update((order) => pressColumn(order, column));
  }

  protected select(visit: V, isSelected: boolean): void {
    this.selectedIds.update((ids) => ids && withMarks(ids, [visit], isSelected));
  }

  /** Ticks those that are shown, beside what is ticked elsewhere, or nothing at all. */
  protected selectRows(isSelected: boolean): void {
    const shown = this.rows().map(({ visit }) => visit);
    this.selectedIds.update((ids) => (ids && isSelected ? withMarks(ids, shown, true) : new Set()));
  }

  protected showServices(visit: V): void {
    this.bottomSheet.open(ServicesListBottomSheetComponent, { data: visit, ariaLabel: 'Services' });
  }
}

const isSortable = (key: VisitColumn['key']): key is keyof VisitDetails =>
  !['service', 'status', 'actions'].includes(key);
