/*
 * Turns quotes from the pricing service into the price that a header shows. Both ways to price go
 * through one resource and differ in the services they send and in how they read the quote. They
 * inject services, so they have to be called in an injection context.
 */
import { computed, inject, resource, Signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Quote } from '../../core/records/quote';
import type { ServiceItem } from '../../core/records/service-item';
import { AuthService } from '../../core/session/auth.service';
import { BookingFlowPricingService } from '../cart/booking-flow-pricing.service';
import { JobRequestService } from '../job-request.service';
import type { ServiceChoice, ShownPrice } from './service-choice';

type Service = () => ServiceItem | undefined;

/** The price of a service by itself. It follows the signals that are read for the service. */
export function priceAlone(choice: Signal<ServiceChoice>, service: Service): Signal<ShownPrice> {
  // No other service is sent, so the quote's total is the price of this one.
  return shownPrice(choice, service, false, ({ total }) => ({ amount: total }));
}

/** The price of a service beside those that the cart holds, with the discount that applies to it. */
export function priceBesideCart(choice: Signal<ServiceChoice>, service: Service): Signal<ShownPrice> {
  return shownPrice(choice, service, true, discountedPrice);
}

export function discountedPrice(
  { servicePrices = [], discounts = [] }: Partial<Quote>,
  { serviceCode, productDiscountCode }: ServiceItem,
): ShownPrice {
  const total = servicePrices.find((price) => price.serviceCode === serviceCode)?.total;
  const discount = productDiscountCode && discounts.find(({ code }) => code === productDiscountCode);
  // A service that the quote doesn't list gets an undefined amount. Without a matching discount
  // above zero there is no `regular`, so nothing is shown as reduced.
  if (total === undefined || !discount || discount.amount <= 0) return { amount: total };
  return { amount: total - discount.amount, regular: total };
}

function shownPrice(
  choice: Signal<ServiceChoice>,
  service: Service,
  besideCart: boolean,
  read: (quote: Partial<Quote>, service: ServiceItem) => ShownPrice,
): Signal<ShownPrice> {
  const pricingService = inject(BookingFlowPricingService);
  const authService = inject(AuthService);
  const cart = inject(JobRequestService);

  // Runs inside the loader, where signals aren't tracked: the cart, its location and the login
  // count as they are when the request starts.
  const ask = (item: ServiceItem): Promise<Partial<Quote> | null | undefined> => {
    const { vehicle } = choice();
    const services = [...(besideCart ? cart.checkedServices() : []), item];
    if (authService.loggedIn())
      return pricingService.getPrice({ vehicle, services, location: cart.jobRequest().location });
    return besideCart
      ? pricingService.getUnauthedServicePrice(vehicle.id, null, services)
      : pricingService.getUnauthedServicePrice(vehicle.id, item.serviceCode ?? null, []);
  };

  const price = resource({
    // Undefined keeps the resource idle, so nothing is requested and the price is neither busy nor
    // given.
    params: () => (choice().optionsOnly ? undefined : service()),
    loader: async ({ params: item }) => {
      const quote = await ask(item);
      return quote?.responseCode === RESPONSE_CODE.SUCCESS ? read(quote, item) : {};
    },
  });
  // `hasValue` comes first because reading `value` of a failed resource throws. After a failure
  // `busy` is false and there is no amount.
  return computed(() => (price.hasValue() ? price.value() : { busy: price.isLoading() }));
}
