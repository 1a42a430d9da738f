/*
 * Works out what the chosen services cost, both as numbers and as a breakdown in texts. Each line
 * leads to a service, which is priced by a fixed amount or by labor and parts. The prices are then
 * added up, surcharges and discounts are applied, and tax comes last. If a service has no known
 * price and staff have not looked at the request, the result is null.
 */
import type { QuoteDiscount, QuoteSurcharge } from '../../src/app/core/records/quote.ts';
import type { Vehicle } from '../../src/app/core/records/vehicle.ts';
import type { Service } from './seeds/catalog/offer.ts';
import { packages } from './seeds/catalog/packages.ts';
import { services } from './seeds/catalog/services.ts';

/** Work costs more in some places than in others. */
const hourlyRate = (zip = '') => 115 + (Number(zip) % 5) * 5;
/**
 * Applied to the parts and not to labor.
 */
const salesTax = 0.1;

/**
 * Lines with these codes are left out when a request is priced.
 */
const inPackages = new Set(packages.flatMap(({ contents }) => contents.map(({ code }) => code)));

/** A service that was chosen, with what the customer said about it. */
export interface Line {
  /**
   * If both codes are given, this one counts.
   */
  readonly serviceCode?: number;
  readonly code?: number;
  readonly name?: string;
  readonly notes?: string;
}

interface Job {
  readonly lines: readonly Line[];
  readonly vehicle?: Vehicle;
  /** Where the work is done. */
  readonly zip?: string;
  readonly discounts?: readonly QuoteDiscount[];
  readonly surcharges?: readonly QuoteSurcharge[];
  /** Staff have looked at the request, so even custom services have a price. */
  readonly byStaff?: boolean;
}

export const roundToCents = (amount: number) => Math.round(amount * 100) / 100;
/**
 * Rounds once, after adding, so 0.1 and 0.2 give 0.3 and not 0.30000000000000004. An empty list
 * gives 0.
 */
export const sum = (amounts: readonly number[]) =>
  roundToCents(amounts.reduce((total, amount) => total + amount, 0));
/** The price breakdown contains its amounts as texts. */
const text = (amount: number) => amount.toFixed(2);

/**
 * Stands in for any code that the catalog does not have. It has neither a price nor parts, so it
 * counts as unknown until staff step in; then its 1.5 hours at a rate of 115 cost 172.50.
 */
const custom: Service = {
  code: 100,
  productId: 13,
  name: 'Custom Service',
  description: '',
  hours: 1.5,
};

/** Parts for some vehicles cost more than for others. */
const partsFactor = ({ id = 0 }: Vehicle) => 1 + (id % 4) * 0.05;

const serviceOf = ({ serviceCode, code }: Line) => services.get(serviceCode ?? code ?? 0) ?? custom;
/**
 * Hours alone do not make a price known: there must be a fixed price or a list of parts. An empty
 * list is enough, but a fixed price of 0 is not.
 */
const isKnown = ({ price, parts }: Service) => !!(price ?? parts);

/**
 * A fixed price is the whole total. Otherwise labor and parts are added: 2 hours at a rate of 120
 * and a part of 40, for a vehicle with id 2, give 240 + 40 * 1.1 = 284. Each part is rounded to a
 * whole amount.
 */
function priceOf(line: Line, vehicle: Vehicle, rate: number) {
  const service = serviceOf(line);
  const parts = Object.entries(service.parts ?? {}).map(([description, price]) => ({
    description,
    quantity: 1,
    price: Math.round(price * partsFactor(vehicle)),
  }));
  const labor = service.price ? 0 : service.hours * rate;
  return {
    service,
    notes: line.notes,
    parts,
    labor,
    serviceCode: service.code,
    name: line.name ?? service.name,
    fixedPrice: service.price ?? 0,
    total: service.price ?? sum([labor, ...parts.map(({ price }) => price)]),
  };
}

type Price = ReturnType<typeof priceOf>;

/** Describes a service as the breakdown lists it. */
function breakdownOf({ name, notes, service, fixedPrice, labor, parts, total }: Price) {
  // A fixed price is shown as a single entry that names the service, without labor or parts.
  const fixed = { name: 'Fixed Price', total: text(total), lineDetails: [{ name, total: text(total) }] };
  const work = { name: 'Labor', quantity: service.hours, total: text(labor) };
  const material = parts.map((part) => ({
    name: part.description,
    quantity: part.quantity,
    total: text(part.price),
  }));
  return {
    description: name,
    notes,
    svcDetails: fixedPrice ? [fixed] : [work, ...material],
    svcTotal: text(total),
  };
}

/** Returns what services cost, or null if staff have to price one of them first. */
export function priceServices({
  lines,
  vehicle = {},
  zip,
  discounts: given = [],
  surcharges: added = [],
  byStaff = false,
}: Job) {
  const priced = lines.filter(({ serviceCode, code }) => !inPackages.has(serviceCode ?? code ?? 0));
  const isInstant = priced.every((line) => isKnown(serviceOf(line)));
  // Nothing to price also gives null. The length is tested because every is true for an empty
  // list, which would otherwise pass as instantly priced.
  if (!priced.length || !(byStaff || isInstant)) return null;
  // The price that staff have quoted is the same everywhere, because customers may name the place only when they book.
  const rate = hourlyRate(isInstant ? zip : '');
  const prices = priced.map((line) => priceOf(line, vehicle, rate));

  const discounts = [...prices.flatMap(({ service }) => service.discount ?? []), ...given];
  const surcharges = [...prices.flatMap(({ service }) => service.surcharge ?? []), ...added];
  const parts = sum(prices.flatMap((price) => price.parts.map((part) => part.price)));
  // Discounts are turned into negative amounts, so that one sum covers them and the surcharges.
  const extras = [
    ...surcharges,
    ...discounts.map(({ code, amount }) => ({ name: 'Discount', description: code, amount: -amount })),
  ];
  const work = sum(prices.map(({ total }) => total));
  // A discount can bring the subtotal down to 0 but not below. Work for 100 with a surcharge of 10
  // and a discount of 150 gives 0. The tax does not shrink with it: parts for 40 still add 4, and
  // the total is 4.
  const subTotal = Math.max(0, sum([work, ...extras.map(({ amount }) => amount)]));
  const tax = roundToCents(parts * salesTax);
  const total = sum([subTotal, tax]);
  // These are the exact hours of work. The booking below takes whole hours and at least one, so
  // 2.5 becomes 3 and 0.5 becomes 1.
  const serviceHours = sum(prices.map(({ service }) => service.hours));

  // The amounts at this level are numbers, while those within the transaction are texts with two
  // decimals. The discount is given as a negative number.
  return {
    total,
    tax,
    discount: -sum(discounts.map(({ amount }) => amount)),
    discounts,
    surcharges,
    labor: sum(prices.map(({ labor }) => labor)),
    parts,
    servicePrices: prices.map((price) => ({
      serviceCode: price.serviceCode,
      name: price.name,
      total: price.total,
      fixedPrice: price.fixedPrice,
      parts: price.parts,
    })),
    currency: { code: 'USD' },
    serviceHours,
    bookingHours: Math.max(1, Math.ceil(serviceHours)),
    transaction: {
      txnId: 0,
      services: prices.map(breakdownOf),
      txnDetails: [...extras, { name: 'Sales Tax', amount: tax }].map(({ amount, ...extra }) => ({
        hasDescription: 'description' in extra,
        ...extra,
        total: text(amount),
      })),
      miscTotal: text(sum([tax, ...extras.map(({ amount }) => amount)])),
      payments: [],
      payTotal: '',
      subTotal: text(subTotal),
      tax: text(tax),
      txnTotal: text(total),
      hasAltPayer: false,
    },
    productIds: prices.map(({ service }) => service.productId),
  };
}
