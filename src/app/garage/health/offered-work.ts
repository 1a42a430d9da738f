import type { JobRequest, ServiceLine } from '../../core/records/job';

export interface OfferedService extends ServiceLine {
  readonly selected: boolean;
}

/** A priced request that waits for the customer, who may book only some of its services. */
export interface OfferedWork extends JobRequest {
  readonly services: readonly OfferedService[];
  /** The ids of the selected services. */
  readonly serviceIds: readonly number[];
  readonly serviceCodes: readonly number[];
}

/** Selects all services, except those that the customer left out before. */
export function offerWork(request: JobRequest, leftOut: readonly number[] = []): OfferedWork {
  return withServices(
    request,
    (request.services ?? []).map((service) => ({ ...service, selected: !leftOut.includes(service.id ?? 0) })),
  );
}

export function toggleService(work: OfferedWork, service: OfferedService): OfferedWork {
  const toggled = { ...service, selected: !service.selected };
  return withServices(
    work,
    work.services.map((one) => (one === service ? toggled : one)),
  );
}

export function servicesLeftOut({ services }: OfferedWork): readonly number[] {
  return services.flatMap(({ id, selected }) => (id && !selected ? id : []));
}

export function selectedServices({ services }: OfferedWork): readonly OfferedService[] {
  return services.filter(({ selected }) => selected);
}

function withServices(request: JobRequest, services: readonly OfferedService[]): OfferedWork {
  const selected = services.filter((service) => service.selected);
  return {
    ...request,
    services,
    serviceIds: selected.flatMap(({ id }) => id ?? []),
    serviceCodes: selected.flatMap(({ serviceCode }) => serviceCode ?? []),
  };
}
