/*
 * Loads the catalog for the vehicle in the cart, makes it searchable, and passes what the customer
 * picks to a `ServiceSelection` of its own. A new vehicle id runs the loader of `catalog`, which
 * also starts the request for the maintenance packages. Both results meet in `entries`, and the
 * searched list and the diagnostic entry are derived from there. An effect watches `entries` too,
 * and opens the products that the cart names in advance once the list has something in it.
 */
import { Component, computed, DestroyRef, effect, inject, resource, signal, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel, MatPrefix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faMagnifyingGlass } from '@fortawesome/free-solid-svg-icons/faMagnifyingGlass';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { ConstantsService } from '../../../../core/constants.service';
import type { CatalogEntry } from '../../../../core/records/service-item';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { LatestQuestion } from '../../../../core/utilities/latest-question';
import { withPatience } from '../../../../platform/patience';
import { ErrorComponent } from '../../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../../shared/errors/try-again.component';
import { VidadiSpinnerComponent } from '../../../../shared/spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../../../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../../../shared/widgets/icon.component';
import { BookingFlowCatalogService } from '../../../catalog/booking-flow-catalog.service';
import { searchCatalog } from '../../../catalog/catalog-search';
import type { CatalogParameters } from '../../../catalog/catalog.service';
import { BookingStep, StepOutcome } from '../../booking-step';
import { JobRequestService } from '../../../cart/job-request.service';
import { MarketingSecondaryBlurbComponent } from '../marketing-secondary-blurb.component';
import { ServiceListComponent } from '../service-list/service-list.component';
import { ServiceSelection } from '../service-selection';
import { searchEvents } from './search-events';

const COMPONENT = 'servicePicker';

/** The step that asks for services. It shows the catalog for the vehicle in the cart. */
@Component({
  selector: 'app-service-picker',
  imports: [
    ErrorComponent,
    IconComponent,
    MarketingSecondaryBlurbComponent,
    MatButton,
    MatFormField,
    MatInput,
    MatLabel,
    MatPrefix,
    ServiceListComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
    WaitingTextComponent,
  ],
  templateUrl: './service-picker.component.html',
  styleUrls: ['./service-picker.component.scss', '../waiting.scss'],
  providers: [ServiceSelection],
  host: { class: 'stack' },
})
export class ServicePickerComponent extends BookingStep {
  private readonly catalogService = inject(BookingFlowCatalogService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly cart = inject(JobRequestService);
  protected readonly selection = inject(ServiceSelection);

  /** What the page says if the catalog can't be loaded. */
  protected readonly notLoaded = signal('');
  /**
   * A vehicle without an id counts as 0 and not as undefined, because a resource whose params are
   * undefined stays idle and never runs its loader.
   */
  protected readonly catalog = resource({
    // The catalog depends on the vehicle only. Further details about the same vehicle, such as its transmission, don't
    // load it again.
    params: () => this.cart.jobRequest().vehicle.id ?? 0,
    loader: async ({ previous }) => {
      // The text is set before the request starts, so it is ready if anything below throws. The
      // status is 'idle' only before the first load; a retry or another vehicle gets the second
      // text.
      this.notLoaded.set(
        previous.status === 'idle'
          ? 'We had a problem retrieving our services catalog. Please try again.'
          : 'We were unable to fetch our services. Please try again.',
      );
      // Signals that a loader reads aren't tracked, so the whole vehicle can be read here without
      // making its other details a reason to load again.
      const parameters = this.catalogService.getCatalogParams(this.cart.jobRequest().vehicle);
      // This starts before the catalog is awaited, so that the two requests run side by side.
      const maintenance = withPatience(this.loadMaintenance(parameters));
      const entries = await this.catalogService.getCatalog(parameters);
      // Throwing puts the resource into its error state. A missing catalog would otherwise count
      // as a loaded value.
      if (!entries) throw new Error('There is no catalog.');
      await maintenance;
      return entries;
    },
  });
  /** The packages that the vehicle's mileage calls for. They come first in the list, as soon as they have loaded. */
  private readonly maintenance = signal<CatalogEntry | null>(null);
  private readonly maintenanceQuestion = new LatestQuestion();
  /**
   * `hasValue()` has to come first, since reading the value of a failed resource throws. The
   * packages are never listed alone: package M with the catalog [A, B] gives [M, A, B], but M with
   * an empty catalog gives an empty list.
   */
  protected readonly entries = computed(() => {
    const maintenance = this.maintenance();
    const entries = this.catalog.hasValue() ? this.catalog.value() : [];
    return maintenance && entries.length > 0 ? [maintenance, ...entries] : entries;
  });

  protected readonly searchTerm = signal('');
  protected readonly filteredList = computed(() => searchCatalog(this.entries(), this.searchTerm()));
  /**
   * Searches all entries and not the filtered ones, so the result doesn't change while the
   * customer types. It is undefined if the catalog has neither product.
   */
  protected readonly diagnosticEntry = computed(() => {
    const { DIAGNOSTIC, FLEET_DIAGNOSTIC } = this.constantsService.getProductIdValue();
    return this.entries().find(
      ({ productId }) => !!productId && [DIAGNOSTIC, FLEET_DIAGNOSTIC].includes(productId),
    );
  });

  /**
   * The function calls `inject`, so it has to run in a field initializer or the constructor.
   */
  protected readonly searchEvents = searchEvents(COMPONENT);
  protected readonly icons = { search: faMagnifyingGlass };
  protected readonly marketingMessage =
    'Every service has a 1 year/12,000 mile warranty\n90 days or 3,000 miles for Oil Changes';

  constructor() {
    super();
    effect(() => {
      const entries = this.entries();
      // `ServiceSelection.open` reads the cart's signals before its first await. Without
      // `untracked` the effect would depend on them and run again whenever the cart changes.
      if (entries.length > 0) untracked(() => void this.openPreselectedProductIds(entries));
    });
  }

  complete(): Promise<StepOutcome> {
    return this.selection.complete();
  }

  protected clickSearchInput(): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.CLICK_SEARCH_INPUT);
  }

  private async loadMaintenance(parameters: CatalogParameters): Promise<void> {
    const isLatest = this.maintenanceQuestion.ask();
    // Removes the packages of the former vehicle at once, so that they don't stay on top while the
    // new ones load.
    this.maintenance.set(null);
    const entry = await this.catalogService.getMaintenance(parameters);
    // The vehicle may have changed during the request. An outdated answer is dropped, or it would
    // end up above the catalog of another vehicle.
    if (isLatest()) this.maintenance.set(entry);
  }

  /** Opens the entries of the products that a link or a promotion has named, one after the other, and only once. */
  private async openPreselectedProductIds(entries: readonly CatalogEntry[]): Promise<void> {
    const { preselectedProductIds } = this.cart;
    // The list is emptied before the first await, because the effect runs again when `entries`
    // changes, possibly while a dialog is still open. That later run then finds nothing to open.
    this.cart.preselectedProductIds = [];
    for (const entry of entries)
      for (const productId of preselectedProductIds) {
        // An entry with options is recognized by the ids of its options, not by its own. If the
        // options are 11 and 12 and the cart names 12, the entry opens with 12 as the selected
        // product.
        const products = entry.options?.length ? entry.options : [entry];
        const isWanted = products.some((product) => product.productId === productId);
        // Waiting for each dialog keeps them from piling up. The customer may leave the step
        // meanwhile, and then no further dialog opens.
        if (isWanted && !this.destroyRef.destroyed) await this.selection.open(entry, entries, productId);
      }
  }
}
