import { JOB_REQUEST_STATUS } from '../constants/jobs';
import { SERVICE_CODE } from '../constants/services';
import { deepCopy } from './records';

interface RequestedService {
  readonly code?: number;
  readonly serviceCode?: number;
  readonly partner?: boolean;
  readonly notes?: string;
}

/** The fields that differ between the parts of a split job request. */
interface RequestPart<Service> {
  readonly services: readonly Service[];
  readonly serviceCodes: readonly (number | undefined)[];
  readonly notes: string;
  readonly partner: boolean;
  readonly status: number;
}

const codesOfServicesWithNotes: readonly (number | undefined)[] = [SERVICE_CODE.CUSTOM, 1789];

/** Returns the part of a job request that goes to a partner: a single service. */
export function createNewJobRequestObjectWithService<
  Request extends object,
  Service extends RequestedService,
>(service: Service, jobRequest: Request): Omit<Request, keyof RequestPart<Service>> & RequestPart<Service> {
  return {
    ...deepCopy(jobRequest),
    services: [service],
    serviceCodes: [service.code],
    notes: '',
    partner: true,
    status: JOB_REQUEST_STATUS.PRICING,
  };
}

/** Splits a job request into one for each service that a partner does, and one for all others. */
export function separatePartnerJobRequests<
  Service extends RequestedService,
  Request extends { readonly services: readonly Service[] },
>(jobRequest: Request): (Omit<Request, keyof RequestPart<Service>> & RequestPart<Service>)[] {
  const requests = jobRequest.services
    .filter((service) => service.partner)
    .map((service) => createNewJobRequestObjectWithService(service, jobRequest));
  const own = jobRequest.services.filter((service) => !service.partner);
  if (own.length === 0) return requests;
  const notes = own.filter((service) => codesOfServicesWithNotes.includes(service.serviceCode));
  return [
    ...requests,
    {
      ...deepCopy(jobRequest),
      services: own,
      serviceCodes: own.map((service) => service.code),
      notes: notes.map((service) => service.notes).join('\n'),
      partner: false,
      status: JOB_REQUEST_STATUS.PRICING,
    },
  ];
}
