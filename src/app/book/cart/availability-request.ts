import type { AvailabilityRequest } from '../../core/records/availability';
import type { Quote } from '../../core/records/quote';
import type { UserData } from '../../core/records/user-data';
import { dateFromTimestamp, HOUR, timestampFromDate } from '../../core/utilities/dates';
import { isEmpty } from '../../core/utilities/emptiness';
import type { JobRequestDraft } from './job-request-draft';

/** Builds the question for free times. If the customer has chosen a time, it asks whether this time is still free. */
export function availabilityRequest(
  { services, location, times: [slot] }: JobRequestDraft,
  { bookingHours }: Partial<Quote>,
  user: UserData,
  market: string,
): AvailabilityRequest {
  return {
    ...placeOf(location, user),
    ...(market && { market }),
    ...(slot &&
      bookingHours && {
        start: slot.startDate,
        end: dateFromTimestamp(timestampFromDate(slot.startDate) + bookingHours * HOUR),
      }),
    ...(bookingHours && { bookingHours }),
    leadTime: 0,
    services: services.flatMap(({ checked, serviceCode }) => (checked && serviceCode ? serviceCode : [])),
    userPartnerId: user.partnerId || null,
  };
}

function placeOf(location: JobRequestDraft['location'], user: UserData) {
  if (location.id) return { locationId: location.id };
  if (!isEmpty(location.address)) return { address: location };
  const zip = location.zip || user.zip;
  return zip ? { zip } : {};
}

/** Whether the chosen services take more or less time than the chosen slot. */
export function hasOtherLength(
  { times: [slot] }: JobRequestDraft,
  { bookingHours }: Partial<Quote>,
): boolean {
  if (!bookingHours || !slot) return false;
  return timestampFromDate(slot.endDate) - timestampFromDate(slot.startDate) !== bookingHours * HOUR;
}
