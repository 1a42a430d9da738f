/*
 * Loads add-ons for the vehicle and makes catalog entries of them. Two resources work in a row:
 * `all` fetches the add-ons once the cart holds a service, and `prices` then gets quotes for those
 * without a price of their own. `offers` joins both with the services in the cart, and so follows
 * each of them.
 */
import { computed, inject, resource, Service } from '@angular/core';
import type { AddOn, CatalogEntry } from '../../../core/records/service-item';
import { BookingFlowCatalogService } from '../../catalog/booking-flow-catalog.service';
import { BookingFlowPricingService } from '../../cart/booking-flow-pricing.service';
import { filterAddOnsBySelectedServices } from '../../catalog/catalog-entries';
import { JobRequestService } from '../../cart/job-request.service';
import { addedPrice } from '../services/service-price';

/** Offers add-ons: small services that go well with the services in the cart. */
@Service()
export class AddOnOffersService {
  private readonly catalogService = inject(BookingFlowCatalogService);
  private readonly pricingService = inject(BookingFlowPricingService);
  private readonly cart = inject(JobRequestService);

  private readonly all = resource({
    // The add-ons are loaded once a service has been chosen. By then the customer and the place are known.
    params: () => {
      const { vehicle, services } = this.cart.jobRequest();
      return (services.length > 0 && vehicle.id) || undefined;
    },
    loader: async () => {
      const { vehicle } = this.cart.jobRequest();
      const addOns = await this.catalogService.getAddOns(this.catalogService.getCatalogParams(vehicle));
      // No answer counts as an error that can be retried. An empty list is a valid result and
      // leaves `offers` empty.
      if (!addOns) throw new Error('There are no add-ons.');
      return addOns;
    },
  });
  /**
   * Empty while loading and after a failure, when reading `value` would throw.
   */
  private readonly loaded = computed(() => (this.all.hasValue() ? this.all.value() : []));
  private readonly locationId = computed(() => this.cart.jobRequest().location.id);
  /** The prices of some add-ons depend on the vehicle and the place. */
  private readonly prices = resource({
    params: () => {
      const addOns = this.loaded().filter((addOn) => this.catalogService.addonNeedsPrice(addOn));
      // The loader doesn't use the place from here, but having it in the params makes a new place
      // ask for new prices.
      return { addOns, locationId: this.locationId() };
    },
    // The map is there only when every quote has come, so these prices appear together.
    loader: async ({ params: { addOns } }) =>
      new Map(await Promise.all(addOns.map((addOn) => this.price(addOn)))),
  });

  /**
   * Tells about the add-ons alone, so the list can be shown while prices are still on their way.
   */
  readonly isLoading = this.all.isLoading;
  readonly error = this.all.error;
  readonly offers = computed<readonly CatalogEntry[]>(() =>
    filterAddOnsBySelectedServices(this.loaded(), this.cart.jobRequest().services).map((addOn) => ({
      ...addOn,
      name: addOn.name ?? addOn.service.name ?? '',
      service: { ...addOn.service, displayPrice: this.displayPrice(addOn) },
    })),
  );

  reload(): void {
    this.all.reload();
  }

  private displayPrice(addOn: AddOn): number | null | undefined {
    if (!this.catalogService.addonNeedsPrice(addOn)) return addOn.service.fixedPrice ?? null;
    // Undefined means that the price is on its way, null that there is none. The fixed price above
    // falls back to null for that reason.
    return this.prices.hasValue() ? this.prices.value().get(addOn.productId) : undefined;
  }

  private async price({ productId, serviceCode = 0, service }: AddOn): Promise<[number, number | null]> {
    const jobRequest = this.cart.jobRequest();
    const quote = await this.pricingService.getUnauthedServicePrice(jobRequest, serviceCode, []);
    // A quote without a price has to become null, or the add-on would look as if it were still
    // loading.
    return [productId, addedPrice(quote, service) ?? null];
  }
}
