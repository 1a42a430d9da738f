import { JOB_REQUEST_STATUS, JOB_REQUEST_TYPE } from '../../core/constants/jobs';
import { placedAt, TimeSlot } from '../../core/records/job';
import type { ServiceItem } from '../../core/records/service-item';
import { isEmpty } from '../../core/utilities/emptiness';
import { JobRequestDraft, jobNotes } from './job-request-draft';

/** Facts outside the job request that decide how it is booked. */
export interface BookingFacts {
  readonly userId?: number;
  readonly partnerId?: number;
  readonly isCustomQuote: boolean;
  readonly approvalRequired: boolean;
  /** The used-car inspection of a partner needs no time. */
  readonly requiresTime: boolean;
  readonly takesPayment: boolean;
}

/** Who referred the customer, for this one booking. */
export interface Referral {
  readonly externalReferralId: number | null;
  readonly referrerId: number | null;
  readonly referrerType: number | null;
}

/** A booking as the backend takes it. */
export interface JobRequestPayload extends Referral, ReturnType<typeof placedAt> {
  readonly id: number | null;
  readonly userId?: number;
  readonly type: number;
  readonly status: number;
  readonly flexible: boolean;
  readonly vehicleId?: number;
  readonly mileage: number;
  readonly paymentMethodId?: number | null;
  readonly services: readonly ServiceItem[];
  readonly times: readonly TimeSlot[] | null;
  readonly notes: string;
  readonly payerId: number;
  readonly partnerId: number | null;
  readonly customerSelectedProviderId: number | null;
}

/**
 * Whether the job request can be booked. If staff still has to price or somebody to approve it, it needs no time or
 * payment method yet.
 */
export function isComplete(
  { vehicle, services, times: [slot], paymentMethod }: JobRequestDraft,
  facts: BookingFacts,
) {
  const hasMainService = services.some(({ checked, addon }) => checked && !addon);
  if (!facts.userId || !vehicle.id || !hasMainService) return false;
  if (facts.isCustomQuote || facts.approvalRequired) return true;
  const hasTime = !facts.requiresTime || (!isEmpty(slot?.startDate) && !isEmpty(slot.locationId));
  return hasTime && (!facts.takesPayment || !!paymentMethod.id);
}

function statusOf({ approvalRequired, isCustomQuote, requiresTime }: BookingFacts): number {
  if (approvalRequired) return JOB_REQUEST_STATUS.PENDING_APPROVAL;
  return isCustomQuote || !requiresTime ? JOB_REQUEST_STATUS.PRICING : JOB_REQUEST_STATUS.NEW;
}

export function jobRequestPayload(
  jobRequest: JobRequestDraft,
  facts: BookingFacts,
  referral: Referral,
): JobRequestPayload {
  const { id, vehicle, location, times, paymentMethod, flexible, payerId } = jobRequest;
  return {
    id: id || null,
    userId: facts.userId,
    type: facts.isCustomQuote ? JOB_REQUEST_TYPE.ONLINE : JOB_REQUEST_TYPE.INSTANT,
    status: statusOf(facts),
    flexible,
    vehicleId: vehicle.id,
    mileage: vehicle.mileage ?? 0,
    ...placedAt(location),
    // If the booking has a time, the place is part of that time.
    locationId: facts.requiresTime ? 0 : location.id,
    // Without an id, the backend charges the default method.
    paymentMethodId: paymentMethod.preferred ? null : paymentMethod.id,
    ...referral,
    services: jobRequest.services.filter(({ checked }) => checked),
    times: facts.isCustomQuote ? null : facts.approvalRequired ? [] : times,
    notes: jobNotes(jobRequest),
    payerId,
    partnerId: facts.partnerId || null,
    customerSelectedProviderId: jobRequest.customerSelectedProviderId,
  };
}
