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
import { faMagnifyingGlass, faSort, faSortDown, faSortUp } from '@fortawesome/free-solid-svg-icons';
import { DisplayPriceComponent } from '../../../shared/price/display-price.component';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { MatTableResponsiveDirective } from '../../../shared/widgets/mat-table-responsive.directive';
import { PageLinksComponent } from '../../../shared/widgets/page-links.component';
import { PagerService } from '../../../shared/widgets/pager.service';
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

const PAGE_SIZES = [5, 10, 25, 100];

export interface VisitColumn {
  readonly key: keyof VisitDetails | 'service' | 'status' | 'actions';
  readonly name: string;
  readonly isFixed?: boolean;
}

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
  readonly selectedIds = model<ReadonlySet<number>>();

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

  protected readonly isAnySelected = computed(() => !!this.selectedIds()?.size);
  protected readonly isAllSelected = computed(
    () => this.rows().length > 0 && this.rows().every(({ visit }) => this.selectedIds()?.has(visit.id)),
  );

  protected readonly pageSizes = PAGE_SIZES;
  protected readonly icons = { search: faMagnifyingGlass };

  protected press({ key }: VisitColumn): void {
    if (isSortable(key)) this.order.update((order) => pressColumn(order, key));
  }

  protected directionOf({ key }: VisitColumn): 'ascending' | 'descending' | null {
    const order = this.order();
    if (order?.column !== key) return null;
    return order.direction === 'asc' ? 'ascending' : 'descending';
  }

  protected sortIcon(column: VisitColumn) {
    const direction = this.directionOf(column);
    return direction ? { ascending: faSortUp, descending: faSortDown }[direction] : faSort;
  }

  protected readonly isSortable = ({ key }: VisitColumn) => isSortable(key);

  protected textOf(details: VisitDetails, { key }: VisitColumn): string {
    return isSortable(key) ? String(details[key]) : '';
  }

  protected toggle({ id }: V): void {
    this.selectedIds.update(
      (ids) => new Set(ids?.has(id) ? [...ids].filter((one) => one !== id) : [...(ids ?? []), id]),
    );
  }

  /** Ticks those that are shown, beside what is ticked elsewhere, or nothing at all. */
  protected selectRows(isSelected: boolean): void {
    const shown = this.rows().map(({ visit }) => visit.id);
    this.selectedIds.update((ids) => new Set(isSelected ? [...(ids ?? []), ...shown] : []));
  }

  protected showServices(visit: V): void {
    this.bottomSheet.open(ServicesListBottomSheetComponent, { data: visit, ariaLabel: 'Services' });
  }
}

const isSortable = (key: VisitColumn['key']): key is keyof VisitDetails =>
  !['service', 'status', 'actions'].includes(key);
