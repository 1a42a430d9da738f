/*
 * Combines a vehicle's catalog, the search term and the services chosen for that vehicle into
 * rows, and turns clicks into changes of `BulkJobRequestStore`. The store's signal then makes
 * `services` and `rows` compute again, so no row is changed by hand. The page loads the catalog;
 * until that is done, `catalogOf` returns an empty list.
 */
import { Component, computed, inject, Injector, input, linkedSignal } from '@angular/core';
import {
  catalogEntryHasOptions,
  MatListCheckboxComponent,
  openServiceOptions,
  searchCatalog,
  servicesOf,
} from '../../book/for-fleets';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { CatalogEntry } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { SearchBoxComponent } from '../list/search-box.component';
import { BulkCatalogService } from './bulk-catalog.service';
import { ChosenService, chosenOf } from './bulk-job-request';
import { BulkJobRequestStore } from './bulk-job-request-store';
import { ServiceToApply } from './service-to-apply';

const COMPONENT = 'bulk-job-request';

/** Lists the services that a vehicle can have, and lets the user choose among them. */
@Component({
  selector: 'app-bulk-catalog',
  imports: [MatListCheckboxComponent, SearchBoxComponent],
  templateUrl: './bulk-catalog.component.html',
  host: { class: 'stack' },
})
export class BulkCatalogComponent {
  private readonly catalogs = inject(BulkCatalogService);
  private readonly store = inject(BulkJobRequestStore);
  private readonly modal = inject(VidadiModalService);
  private readonly injector = inject(Injector);
  private readonly eventTrackingService = inject(EventTrackingService);
  protected readonly application = inject(ServiceToApply);

  readonly vehicle = input.required<Vehicle>();

  private readonly vehicleId = computed(() => this.vehicle().id);
  /**
   * Another vehicle empties the search. Since the source is the id, a new object for the same
   * vehicle leaves the term alone.
   */
  protected readonly searchTerm = linkedSignal({ source: this.vehicleId, computation: () => '' });
  /**
   * A vehicle that is no longer in the store counts as one without services.
   */
  private readonly services = computed(
    () => this.store.entries().find(({ vehicle }) => vehicle.id === this.vehicleId())?.services ?? [],
  );
  protected readonly rows = computed(() =>
    searchCatalog(this.catalogs.catalogOf(this.vehicle()), this.searchTerm()).map((entry) => {
      const service = chosenOf(entry, this.services());
      // While a service is being copied to other vehicles, options can't be edited, except those
      // of a partner's service, for which `canEdit` doesn't depend on this value.
      const hasOptions = catalogEntryHasOptions(entry) && !this.application.service();
      return {
        entry,
        service,
        canEdit: !!service && (service.partner || hasOptions),
        warning: service && this.warningOf(service),
        isBeingApplied: !!service && service.serviceCode === this.application.service()?.serviceCode,
      };
    }),
  );

  /**
   * An entry with options opens the dialog even if it is chosen already. One without options is
   * switched at once, and one that has no service either is ignored.
   */
  protected async toggle(entry: CatalogEntry): Promise<void> {
    if (catalogEntryHasOptions(entry)) await this.openOptions(entry);
    else if (entry.service) this.store.toggle(this.vehicle(), entry.service);
  }

  /**
   * Goes straight to the store, because `toggle` would open the dialog for an entry with options.
   */
  protected removeService(service: ChosenService | undefined): void {
    if (service) this.store.toggle(this.vehicle(), service);
  }

  protected async openOptions(entry: CatalogEntry): Promise<void> {
    // Read before the wait: the input may change while the dialog is open, and the result belongs
    // to the vehicle for which it was opened.
    const vehicle = this.vehicle();
    const chosen = chosenOf(entry, this.services()) ?? servicesOf(entry, this.services())[0];
    const service = await openServiceOptions(this.modal, { entry, chosen, vehicle }, this.injector);
    // Without a result from the dialog, the former choice stays.
    if (service) this.store.choose(vehicle, service);
  }

  protected clickSearchInput(): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.CLICK_SEARCH_INPUT);
  }

  /**
   * A service that was chosen for this very vehicle needs no warning.
   */
  private warningOf({ appliedFromVehicleId: source }: ChosenService): string | undefined {
    if (!source || source === this.vehicleId()) return undefined;
    const entries = this.store.entries();
    // Adding 1 makes the index a position and turns -1, for a vehicle that was removed, into 0.
    // The second of three vehicles has index 1 and becomes `vehicle 2/3`.
    const position = entries.findIndex(({ vehicle }) => vehicle.id === source) + 1;
    const name = position > 0 ? `vehicle ${position}/${entries.length}` : 'another vehicle';
    return `Service was applied from ${name}, please edit options if needed.`;
  }
}
