import { PRODUCT_TYPE } from '../../core/constants/services';
import type { TimeSlot } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import type { Quote } from '../../core/records/quote';
import type { ServiceItem } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import { deepCopy } from '../../core/utilities/records';

/** What the customer says about one service. */
export interface CustomerNote {
  readonly serviceCode: number;
  readonly text: string;
}

/** The job request that is being booked. Whatever has not been chosen yet is an empty record or list. */
export interface JobRequestDraft {
  /** Only set once the request has been saved. */
  readonly id?: number;
  readonly vehicle: Vehicle;
  readonly services: readonly ServiceItem[];
  readonly location: Location;
  /** The chosen time, or none. */
  readonly times: readonly TimeSlot[];
  readonly paymentMethod: Partial<PaymentMethod>;
  /** The customer would also take an earlier appointment. */
  readonly flexible: boolean;
  readonly notes: readonly CustomerNote[];
  /** Who pays instead of the customer, or 0. */
  readonly payerId: number;
  readonly customerSelectedProviderId: number | null;
}

export const emptyJobRequest: JobRequestDraft = {
  vehicle: {},
  services: [],
  location: {},
  times: [],
  paymentMethod: {},
  flexible: false,
  notes: [],
  payerId: 0,
  customerSelectedProviderId: null,
};

type Services = readonly ServiceItem[];

const isMaintenancePackage = ({ bundle, productType }: ServiceItem) =>
  !!bundle && productType === PRODUCT_TYPE.MAINTENANCE;

/** There is only one maintenance package at a time: a new one replaces the former one. */
export function withService(services: Services, service: ServiceItem): Services {
  const others = isMaintenancePackage(service)
    ? services.filter((other) => !isMaintenancePackage(other))
    : services;
  return [...others, chosen(service)];
}

/** Puts a service in the place of the one with its code, or adds it. */
export function withPutService(services: Services, service: ServiceItem, gone: Services = []): Services {
  const codes = gone.map(({ serviceCode }) => serviceCode);
  const kept = services.filter(({ serviceCode }) => !codes.includes(serviceCode));
  const position = kept.findIndex(({ serviceCode }) => serviceCode === service.serviceCode);
  return position < 0 ? withService(kept, service) : kept.with(position, chosen(service));
}

const chosen = (service: ServiceItem): ServiceItem => ({
  ...deepCopy(service),
  checked: true,
  hasParts: service.customerSuppliedParts,
});

/** Changes the first service with the code. */
export function withChangedService(services: Services, code: number, change: Partial<ServiceItem>): Services {
  const position = services.findIndex(({ serviceCode }) => serviceCode === code);
  return position < 0 ? services : services.with(position, { ...services[position], ...change });
}

export function withPrices(
  services: Services,
  { servicePrices = [], discounts = [] }: Partial<Quote>,
): Services {
  return services.map((service) => {
    const price = servicePrices.find(({ serviceCode }) => serviceCode === service.serviceCode);
    const code = service.productDiscountCode;
    const discount = code ? discounts.find((one) => one.code === code) : undefined;
    return {
      ...service,
      price,
      txnTotal: price?.total ?? 0,
      discountAmount: discount?.amount ?? 0,
      hasActiveDiscount: !!discount,
    };
  });
}

export function withNotes(
  notes: readonly CustomerNote[],
  serviceCode: number,
  text: string,
): readonly CustomerNote[] {
  const position = notes.findIndex((entry) => entry.serviceCode === serviceCode);
  const entry = { serviceCode, text };
  return position < 0 ? [...notes, entry] : notes.with(position, entry);
}

/** The job's notes, as the technician reads them: those of the chosen services, each with a blank line after it. */
export function jobNotes({ notes, services }: JobRequestDraft): string {
  const isChosen = (code: number) =>
    services.some(({ checked, serviceCode }) => checked && serviceCode === code);
  return notes
    .filter(({ serviceCode }) => isChosen(serviceCode))
    .map(({ text }) => `${text}\n\n`)
    .join('');
}
