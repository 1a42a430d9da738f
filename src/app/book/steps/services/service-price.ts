import { computed, inject, resource, Signal } from '@angular/core';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import type { Quote } from '../../../core/records/quote';
import type { ServiceItem } from '../../../core/records/service-item';
import { AuthService } from '../../../core/session/auth.service';
import { roundToCents } from '../../../core/utilities/money';
import { BookingFlowPricingService } from '../../cart/booking-flow-pricing.service';
import { JobRequestService } from '../../cart/job-request.service';
import type { ServiceChoice, ShownPrice } from './service-choice';

type Service = () => ServiceItem | undefined;

/**
 * Returns the price of a service without the rest of the cart. It is loaded again when a signal that `service` reads
 * changes.
 */
export function priceAlone(choice: Signal<ServiceChoice>, service: Service): Signal<ShownPrice> {
  return shownPrice(choice, service, null, (quote, item) => ({ amount: addedPrice(quote, item) }));
}

/** Returns what a service adds to the price of the cart, with the discount that applies to it. */
export function priceBesideCart(choice: Signal<ServiceChoice>, service: Service): Signal<ShownPrice> {
  const cart = inject(JobRequestService);
  /** Returns no services if the cart already contains this one, since the cart's total then includes it. */
  const othersThan = ({ serviceCode = 0 }: ServiceItem) =>
    cart.checkedServiceCodes().includes(serviceCode) ? [] : cart.checkedServices();
  return shownPrice(choice, service, othersThan, async (quote, item) => {
    if (othersThan(item).length === 0) return discountedPrice(quote, item);
    // The total of the cart may still be being loaded.
    await cart.priceSettled();
    const { total } = cart.quote();
    return total === undefined ? {} : discountedPrice(quote, item, total);
  });
}

/**
 * Returns what the services add to the total. The promo code is left out, since it counts only once for the whole
 * booking.
 */
export function addedPrice(
  { total, tax = 0, servicePrices, surcharges = [], discounts = [] }: Partial<Quote>,
  { productDiscountCode }: ServiceItem = {},
): number | undefined {
  if (!servicePrices) return total;
  const own = discounts.filter(({ code }) => code === productDiscountCode);
  const sumOf = (lines: readonly { readonly amount: number }[]) =>
    lines.reduce((sum, { amount }) => sum + amount, 0);
  const work = servicePrices.reduce((sum, price) => sum + (price.total ?? 0), 0);
  return roundToCents(work + tax + sumOf(surcharges) - sumOf(own));
}

/**
 * Returns the price of a service and its discount. `before` is the total without the service; omit it if the cart was
 * empty.
 */
export function discountedPrice(quote: Partial<Quote>, service: ServiceItem, before?: number): ShownPrice {
  const { total, discounts = [] } = quote;
  const isFirst = before === undefined || total === undefined;
  const amount = isFirst ? addedPrice(quote, service) : roundToCents(total - before);
  const discount = discounts.find(({ code }) => code === service.productDiscountCode)?.amount ?? 0;
  return amount === undefined || discount <= 0
    ? { amount }
    : { amount, regular: roundToCents(amount + discount) };
}

function shownPrice(
  choice: Signal<ServiceChoice>,
  service: Service,
  othersThan: ((service: ServiceItem) => readonly ServiceItem[]) | null,
  read: (quote: Partial<Quote>, service: ServiceItem) => ShownPrice | Promise<ShownPrice>,
): Signal<ShownPrice> {
  const pricingService = inject(BookingFlowPricingService);
  const authService = inject(AuthService);
  const cart = inject(JobRequestService);

  const ask = (item: ServiceItem): Promise<Partial<Quote> | null | undefined> => {
    const job = { vehicle: choice().vehicle, location: cart.jobRequest().location };
    const services = [...(othersThan?.(item) ?? []), item];
    if (authService.loggedIn()) return pricingService.getPrice({ ...job, services });
    return othersThan
      ? pricingService.getUnauthedServicePrice(job, null, services)
      : pricingService.getUnauthedServicePrice(job, item.serviceCode ?? null, []);
  };

  const price = resource({
    params: () => (choice().optionsOnly ? undefined : service()),
    loader: async ({ params: item }) => {
      const quote = await ask(item);
      return quote?.responseCode === RESPONSE_CODE.SUCCESS ? read(quote, item) : {};
    },
  });
  return computed(() => (price.hasValue() ? price.value() : { busy: price.isLoading() }));
}
