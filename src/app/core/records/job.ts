import { JOB_STATUS } from '../constants/jobs';
import { timestampFromDate } from '../utilities/dates';
import { isNotEmpty } from '../utilities/emptiness';
import type { Checklist } from './checklist';
import type { Location } from './location';
import type { OrgScope } from './org-scope';
import type { Photo } from './photo';
import type { Quote } from './quote';

/** The vehicle that the work is for, as it was booked. */
interface BookedVehicle {
  readonly vehicleId?: number;
  readonly vehicleYear?: number | string;
  readonly vehicleMake?: string;
  readonly vehicleModel?: string;
  readonly vehicleTrim?: string;
  readonly vehicleLicense?: string;
  readonly vehicleLabel?: string;
}

/** A service of a job, or of a request for one. */
export interface ServiceLine extends BookedVehicle {
  readonly id?: number;
  /** The request with which the service was booked. It stays the same when the request becomes an appointment. */
  readonly jobRequestId?: number;
  readonly name?: string;
  readonly description?: string;
  readonly serviceCode?: number;
  readonly productId?: number;
  readonly status?: number;
  /** A partner's technicians do this service. */
  readonly partner?: boolean;
  /** The customer's notes, or the answers given during a diagnosis. */
  readonly notes?: string;
  /** What the service includes, one item per line. */
  readonly includes?: string;
  /** As read by the technician, or 0 if unknown. */
  readonly mileage?: number;
  /** Further work that the technician recommends, one item per line. */
  readonly followUp?: string;
  /** Above 0 when a warranty pays for it. */
  readonly payerId?: number;
}

/** A time that a customer has chosen, with the place where the vehicle will be. */
export interface TimeSlot extends Omit<Location, 'id'> {
  readonly startDate: string;
  readonly endDate: string;
  readonly locationId?: number;
}

/** What a job and a request for one have in common: customer, vehicle and place as they were when it was booked. */
interface VisitFields extends OrgScope, BookedVehicle {
  readonly id: number;
  readonly status: number;
  readonly services?: readonly ServiceLine[];
  readonly addOnServices?: readonly ServiceLine[];
  readonly userId?: number;
  /** Less than 1 if there is none. */
  readonly contactId?: number;
  readonly userFirstName?: string;
  readonly userLastName?: string;
  readonly userPhone?: string;
  readonly userEmail?: string;
  readonly fleet?: boolean;
  readonly masterUserId?: number;

  readonly vehicleVin?: string;
  readonly vehicleEngine?: string;
  /** 0 if unknown, like the drivetrain. */
  readonly vehicleTransmission?: number;
  readonly vehicleDrivetrain?: number;

  readonly locationId?: number;
  readonly address?: string;
  readonly city?: string;
  readonly state?: string;
  readonly zip?: string;
  readonly market?: string;
  readonly locationType?: string;
  readonly locationNotes?: string;
  readonly locationKeyDetails?: string;

  /** In dollars. */
  readonly total?: number;
  readonly tax?: number;
  /** The customer's share, when another party pays the rest. */
  readonly customerTotal?: number;
  readonly altPayer?: boolean;
  /** Only some lists include it. */
  readonly quote?: Quote;
  readonly approved?: boolean;
  readonly paymentMethodId?: number;
  readonly paymentType?: number;
  readonly partnerId?: number;
  /** The customer's purchase-order number. */
  readonly externalId?: string;
  /** An insurer's claim number, and its kind. */
  readonly authorization?: string;
  readonly authType?: number;

  /** The technician, or the one whom the customer has asked for. */
  readonly providerId?: number;
  /** How long the work should take. */
  readonly serviceHours?: number;
  /** How long the appointment occupies its technician. */
  readonly bookingHours?: number | string;
  /** The technician arrives within a window around the start, not at an exact time. */
  readonly flexTime?: boolean;
  readonly updateDate?: string;
}

/** An appointment, from the moment a technician takes it. */
export interface Job extends VisitFields {
  readonly jobRequestId: number;
  readonly startDate: string;
  readonly endDate: string;
  readonly providerFirstName?: string;
  readonly providerLastName?: string;
  /** The customer's rating of the technician for this job. */
  readonly providerRating?: number;
  /** In dollars, as billed. */
  readonly totalBill?: number;

  // The content of the service report of a finished job.
  readonly checklists?: readonly Checklist[];
  readonly approvalName?: string;
  readonly approvalDate?: string;
  /** What the customer complained of, followed by what the technician found and did. */
  readonly concern?: string;
  readonly cause?: string;
  readonly correction?: string;

  // Fields that the client adds to the backend's record.
  /** The technician. The backend sends them beside the list of jobs. */
  readonly provider?: Provider;
  /** The photos that aren't part of a checklist, once they have been loaded. */
  readonly photos?: readonly Photo[];
}

/** What a customer asks for, until it is an appointment. */
export interface JobRequest extends VisitFields {
  readonly createDate?: string;
  /** Some lists put the chosen time here. */
  readonly startDate?: string;
  /** Who has approved its price. */
  readonly approvalName?: string;
  /** A colour by which fleets recognise who has asked for a quote and who has approved it. */
  readonly color?: string;
  /** Empty until the customer has chosen a time. */
  readonly times?: readonly TimeSlot[];
}

/** A technician, as lists of jobs name them. */
export interface Provider {
  readonly providerId: number;
  readonly photoUrl?: string;
  readonly ratingAvg?: number;
  readonly ratingCount?: number;
}

/** Returns the jobs of a list, each with the record of its technician. */
export function withProviders(
  jobs: readonly Job[] = [],
  providers: readonly Provider[] = [],
): readonly Job[] {
  return jobs.map((job) => ({
    ...job,
    provider: providers.find(({ providerId }) => providerId === job.providerId),
  }));
}

const underWay: readonly number[] = [JOB_STATUS.ENROUTE, JOB_STATUS.WORKING, JOB_STATUS.HOLD];

export function isUpcoming({ status }: Pick<Job, 'status'>): boolean {
  return status === JOB_STATUS.SCHEDULED;
}

export function isActive({ status }: Pick<Job, 'status'>): boolean {
  return underWay.includes(status);
}

export function isPast({ status }: Pick<Job, 'status'>): boolean {
  return status === JOB_STATUS.COMPLETE;
}

/** An appointment, or a request for one. */
export type Visit = Job | JobRequest;

/** Returns when the technician comes, in milliseconds. A request has no time until the customer has chosen one. */
export function startOf(visit: Visit): number | undefined {
  const startDate = visit.startDate || ('times' in visit && visit.times?.[0]?.startDate);
  return startDate ? timestampFromDate(startDate) : undefined;
}

/** The fields in which a job or a request stores its place, including the notes for its technician. */
export const placedAt = ({ id, type, notes, keyDetails }: Location) => ({
  locationId: id,
  locationType: type,
  locationNotes: notes,
  locationKeyDetails: keyDetails,
});

/** Returns whether this is a job: only jobs name the request that they came from. */
export function isJob(visit: Visit): visit is Job {
  return 'jobRequestId' in visit && !!visit.jobRequestId;
}

export function getServiceIds({ services = [] }: Pick<Job, 'services'>): readonly (number | undefined)[] {
  return services.map(({ id }) => id);
}

/** "SAN JOSE" reads "San Jose". */
export function getFriendlyCityName({ city }: Pick<Job, 'city'>): string {
  if (typeof city !== 'string' || !isNotEmpty(city)) return '';
  return city.toLowerCase().replace(/(?<=^| )./g, (letter) => letter.toUpperCase());
}
