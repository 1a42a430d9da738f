/*
 * Shows a fleet's vehicles as a table that can be searched and paged, and lets the user tick rows
 * for a booking. The host's list is filtered into `shown`, and `onPage` cuts one page from that.
 * The ticks live in `marks`, a two-way binding, so the host sees each change that `mark` makes and
 * can set the selection itself. Searching or paging leaves `marks` alone, so ticked vehicles stay
 * ticked while they are out of sight.
 */
import { Component, computed, inject, input, linkedSignal, model, signal } from '@angular/core';
import { faCircleExclamation } from '@fortawesome/free-solid-svg-icons/faCircleExclamation';
import type { OrganizationDetails } from '../../core/records/user-role';
import type { Vehicle } from '../../core/records/vehicle';
import { IconComponent } from '../../shared/widgets/icon.component';
import { MatTableResponsiveDirective } from '../../shared/widgets/mat-table-responsive.directive';
import { PagerService } from '../../shared/widgets/pager.service';
import { ActionBarComponent } from '../list/action-bar.component';
import { HeadingsComponent } from '../list/headings.component';
import { ListTableComponent } from '../list/list-table.component';
import { areMarked, Marks, withMarks } from '../list/marks';
import { PageLinksComponent } from '../list/page-links.component';
import { PageSizeComponent } from '../list/page-size.component';
import { RowComponent } from '../list/row.component';
import { SearchBoxComponent } from '../list/search-box.component';
import { TickBoxComponent } from '../list/tick-box.component';
import { vehicleColumns } from '../vehicles/records/vehicle-columns';
import { filterVehicles, NO_FILTER } from '../vehicles/records/vehicle-filter';
import { PlaceFilterComponent } from '../vehicles/table/place-filter.component';

/** Lets a fleet select the vehicles to book for. The host passes in the buttons beside the page links. */
@Component({
  selector: 'app-vehicles-table',
  imports: [
    ActionBarComponent,
    HeadingsComponent,
    IconComponent,
    ListTableComponent,
    MatTableResponsiveDirective,
    PageLinksComponent,
    PageSizeComponent,
    PlaceFilterComponent,
    RowComponent,
    SearchBoxComponent,
    TickBoxComponent,
  ],
  templateUrl: './vehicles-table.component.html',
  styleUrl: './vehicles-table.component.scss',
})
export class VehiclesTableComponent {
  private readonly pagerService = inject(PagerService);

  readonly vehicles = input.required<readonly Vehicle[]>();
  /** The regions and hubs of the organisation. They are unknown if the user has no role. */
  readonly places = input<OrganizationDetails>();
  readonly marks = model.required<Marks>();

  protected readonly columns = computed(() => vehicleColumns('booking', this.places()));
  protected readonly filter = signal(NO_FILTER);
  protected readonly shown = computed(() =>
    filterVehicles(this.vehicles(), this.filter(), new Map(), this.columns()),
  );
  protected readonly pageSize = signal(10);
  /**
   * A user on page 4 who types a search or changes the page size starts again at page 1, as page 4
   * may no longer exist. The source builds a new array each time, so even an equal filter resets
   * the page. In between, the page can be set like a plain signal.
   */
  protected readonly page = linkedSignal({
    source: () => [this.filter(), this.pageSize()],
    computation: () => 1,
  });
  protected readonly onPage = computed(() =>
    this.pagerService.pageOf(this.shown(), this.page(), this.pageSize()),
  );
  /**
   * Any answer of `areMarked` other than exactly `true` counts as not marked.
   */
  protected readonly isPageMarked = computed(() => areMarked(this.onPage(), this.marks()) === true);

  protected readonly icons = { nothing: faCircleExclamation };

  /**
   * Takes a list so that one row and a whole page go the same way.
   */
  protected mark(vehicles: readonly Vehicle[], isMarked: boolean): void {
    this.marks.update((marks) => withMarks(marks, vehicles, isMarked));
  }

  protected pressRow(vehicle: Vehicle, target: EventTarget | null): void {
    // A press on the box has already selected the vehicle.
    if ((target as Element).closest('label')) return;
    // Toggles the row: a vehicle whose id is in `marks` is unmarked, any other is marked.
    this.mark([vehicle], !this.marks().has(vehicle.id ?? 0));
  }

  /** Returns the vehicle's position in the whole list, which a search doesn't change. */
  protected rowNumber(vehicle: Vehicle): number {
    // `indexOf` compares by identity, so the row must hold the same object as the input list. The
    // third vehicle gets 3, even if a search shows it first.
    return this.vehicles().indexOf(vehicle) + 1;
  }

  protected search(query: string): void {
    this.filter.update((filter) => ({ ...filter, query }));
  }
}
