/*
 * Shows a list of vehicles in pages of 25 and leaves it to the parent which one is open. The page
 * number follows from the open vehicle and the search, the pager from the page number, and the
 * rows from the pager, so setting the page is enough to change everything on screen. Opening a
 * vehicle hides its neighbours and the pager but keeps the rows in place. Events of the rows are
 * passed on to the parent together with their vehicle.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { PagerComponent } from '../../shared/widgets/pager.component';
import { PagerService } from '../../shared/widgets/pager.service';
import { VehicleExpansionComponent } from './vehicle-expansion.component';

const COMPONENT = 'vehicle-expansion-list';

export const VEHICLES_PER_PAGE = 25;
const size = { pageSize: VEHICLES_PER_PAGE, mostLinks: 12 };

/** Shows the vehicles page by page, or only the open one. */
@Component({
  selector: 'app-vehicle-expansion-list',
  imports: [PagerComponent, VehicleExpansionComponent],
  template: `
    @for (vehicle of shownVehicles(); track vehicle.id) {
      <app-vehicle-expansion
        [id]="'vehicle-' + $index"
        [hidden]="!!openVehicle() && openVehicle() !== vehicle"
        [vehicle]="vehicle"
        [userData]="userData()"
        [selectedJobId]="selectedJobId()"
        [expanded]="openVehicle() === vehicle"
        (expandedChange)="openVehicleChange.emit($event ? vehicle : null)"
        (selectedJobCleared)="selectedJobCleared.emit()"
        (removeVehicleEvent)="removeVehicleEvent.emit(vehicle)"
      />
    } @empty {
      <p class="quiet" role="status">No vehicles found.</p>
    }
    @if (!openVehicle()) {
      <app-pager
        label="Pages of vehicles"
        [pager]="pager()"
        (pageChange)="showPage($event)"
        (stepped)="trackStep()"
      />
    }
  `,
  host: { class: 'stack' },
})
export class VehicleExpansionListComponent {
  private readonly pagerService = inject(PagerService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly filteredVehicles = input.required<readonly Vehicle[]>();
  /** The search that the vehicles match. A new search begins at the first page. */
  readonly searchTerm = input('');
  readonly userData = input.required<UserData>();
  readonly openVehicle = input<Vehicle>();
  readonly selectedJobId = input<number | null>(null);
  readonly openVehicleChange = output<Vehicle | null>();
  readonly selectedJobCleared = output();
  readonly removeVehicleEvent = output<Vehicle>();

  /** The page of the open vehicle or, once that is closed, the one that the customer comes back to. */
  private readonly page = linkedSignal<{ place: number; searchTerm: string }, number>({
    // Vehicles are compared as objects, so the open one has to be the very object in the list. The
    // place is -1 if none is open or a search has filtered it out.
    source: () => ({
      place: this.filteredVehicles().findIndex((vehicle) => vehicle === this.openVehicle()),
      searchTerm: this.searchTerm(),
    }),
    // The place 30 gives floor(30 / 25) + 1, which is page 2. After closing, the place is -1 and
    // the search unchanged, so page 2 stays; another search term leads to page 1.
    computation: ({ place, searchTerm }, former) => {
      if (place >= 0) return Math.floor(place / VEHICLES_PER_PAGE) + 1;
      return former?.source.searchTerm === searchTerm ? former.value : 1;
    },
  });
  protected readonly pager = computed(() =>
    this.pagerService.getPager(this.filteredVehicles().length, this.page(), size),
  );
  /**
   * The pager's endIndex is that of the last row itself, while slice stops before its end, hence
   * the 1 added.
   */
  protected readonly shownVehicles = computed(() =>
    this.filteredVehicles().slice(this.pager().startIndex, this.pager().endIndex + 1),
  );

  /**
   * Compares the page that the pager service settles on, not the one asked for. A request that
   * ends at the present page therefore neither changes nor scrolls anything.
   */
  protected showPage(page: number): void {
    const { currentPage } = this.pagerService.getPager(this.filteredVehicles().length, page, size);
    if (currentPage === this.pager().currentPage) return;
    this.page.set(currentPage);
    // The new rows must be in the document before scrolling, or the position would be that of the
    // old page. The injector is passed because an event handler has no injection context.
    afterNextRender({ read: () => this.element.scrollIntoView() }, { injector: this.injector });
  }

  protected trackStep(): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.NEXT_VEHICLE_PAGE);
  }
}
