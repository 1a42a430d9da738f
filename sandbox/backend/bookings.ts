/*
 * Turns bookings from the cart into stored job requests, one at a time or several together. A
 * single booking must first pass the provoked refusals and the check for a taken time; then it is
 * saved, and it gets an appointment at once only if its status is NEW and it has times. Saving
 * also hands the visitor's vehicle and place to the user, adds the totals and uses up the user's
 * open discounts. A request without a price starts as PRICING, and a timer adds its totals later.
 * Bookings sent together skip both checks and are only tested for services that take too long.
 */
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import { RESPONSE_CODE } from '../../src/app/core/constants/response-code.ts';
import type { JobRequest, TimeSlot } from '../../src/app/core/records/job.ts';
import type { ServiceItem } from '../../src/app/core/records/service-item.ts';
import { needsApproval } from './approvals.ts';
import { now } from './dates.ts';
import { discountsFor, discountsOf, spendDiscounts } from './discounts.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import { priceServices } from './pricing.ts';
import { totalsOf } from './quotes.ts';
import { isTaken, makeAppointment, noLongerFree } from './scheduling.ts';
import { services } from './seeds/catalog/services.ts';
import { copies } from './visits.ts';

const { NEW, PENDING, PENDING_APPROVAL, PRICING } = JOB_REQUEST_STATUS;

/** How long our staff take to price a custom quote, in milliseconds. */
const pricingTime = 5000;

/** In hours. */
const WORKING_DAY = 10;

/** A booking as the cart sends it. */
interface Booking {
  /**
   * The id of a stored request makes save overwrite that request; otherwise a new one is added.
   */
  readonly id?: number | null;
  /**
   * A status sent by the cart is stored as it is. Only without one does firstStatus choose.
   */
  readonly status?: number;
  readonly vehicleId: number;
  /**
   * Counts only if the first time slot names no location of its own.
   */
  readonly locationId?: number;
  readonly paymentMethodId?: number | null;
  readonly services: readonly ServiceItem[];
  readonly times?: readonly TimeSlot[] | null;
  readonly notes?: string;
  readonly locationNotes?: string;
  readonly locationKeyDetails?: string;
  readonly customerSelectedProviderId?: number | null;
}

/** The first status of a request that was sent without one. Requests for many vehicles at once have none. */
function firstStatus({ services, vehicleId }: Booking, call: UserCall): number {
  // Without a price there is nothing to approve yet, so this case has to come before
  // needsApproval.
  const price = priceServices({ lines: services, vehicle: call.records.vehicles.get(vehicleId) });
  if (!price) return PRICING;
  return needsApproval(price, call) ? PENDING_APPROVAL : PENDING;
}

/**
 * Picks the descriptive fields one by one, so that prices and other details of the cart's item
 * stay out of the request. Ids count from 1 within a request: the second service gets id 2.
 */
const lineOf = (service: ServiceItem, index: number) => {
  const { serviceCode, productId, name, description, partner, addon, notes } = service;
  return { id: index + 1, serviceCode, productId, name, description, partner, addon, notes };
};

/** Assigns to the new account the vehicle and the place that the visitor entered before signing up. */
function adopt(vehicleId: number, locationId: number, { records, user }: UserCall) {
  const owner = { userId: user.id };
  const vehicle = records.vehicles.get(vehicleId);
  const location = records.locations.get(locationId);
  // Only a record without an owner changes hands. One with a userId is used as it stands, so a
  // later booking doesn't write to it again.
  return {
    vehicle: vehicle?.userId ? vehicle : records.vehicles.change(vehicleId, owner),
    location: location?.userId ? location : records.locations.change(locationId, owner),
  };
}

function save(booking: Booking, call: UserCall): JobRequest {
  const { records, user } = call;
  // The fields named here need treatment of their own below; the rest, such as the notes, goes
  // into the request unchanged.
  const { id, times, services, customerSelectedProviderId, paymentMethodId, ...others } = booking;
  // The place of the first slot wins: with 7 in the slot and 3 in the booking, the result is 7. If
  // neither is given, it is 0.
  const locationId = times?.[0]?.locationId ?? booking.locationId ?? 0;
  const { vehicle, location } = adopt(booking.vehicleId, locationId, call);
  const preferred = records.paymentMethods.find((one) => one.userId === user.id && !!one.preferred);
  const status = booking.status ?? firstStatus(booking, call);
  // Later entries win: the booking's fields replace the copies, and the values worked out here
  // replace both. While the status is PRICING, the last spread adds nothing, so the request has no
  // totals.
  const request = {
    ...copies(user, vehicle, location),
    ...others,
    userId: user.id,
    contactId: 0,
    status,
    locationId,
    paymentMethodId: paymentMethodId ?? preferred?.id,
    providerId: customerSelectedProviderId ?? undefined,
    services: services.map(lineOf),
    // The customer is offered a window in which the technician arrives, not an exact time.
    flexTime: true,
    times: (times ?? []).map((slot) => ({ ...location, ...slot })),
    createDate: now(),
    updateDate: now(),
    ...(status !== PRICING &&
      totalsOf({ ...booking, userId: user.id, zip: location?.zip }, discountsFor(call), call)),
  };
  const saved = records.jobRequests.change(id ?? 0, request) ?? records.jobRequests.add(request);
  // Has to follow the totals, because discountsFor only finds discounts that are still open, and
  // it needs the id of the stored request.
  spendDiscounts(saved.id, call);
  // The timer passes on the id, not the request, so that the pricing starts from what is stored by
  // then. Because of unref, a waiting timer doesn't keep the process running.
  if (status === PRICING) setTimeout(() => priceByStaff(saved.id, call), pricingTime).unref();
  // The lines refer to their request, whose id is known only after the first write, hence the
  // second one.
  const lines = saved.services?.map((line) => ({ ...line, jobRequestId: saved.id }));
  return records.jobRequests.change(saved.id, { services: lines }) ?? saved;
}

function priceByStaff(id: number, call: UserCall): void {
  const request = call.records.jobRequests.get(id);
  // The request may have been removed or given another status while the timer ran; then it is left
  // alone.
  if (request?.status !== PRICING) return;
  // The discounts were tied to this request when it was saved, so discountsFor would no longer
  // find them.
  const totals = totalsOf(request, discountsOf(id, call), call);
  call.records.jobRequests.change(id, { status: PENDING, updateDate: now(), ...totals });
}

/** Refuses a booking if its notes contain certain words, so that a page can be tried with a refusal. */
function provoked({ services, times }: Booking, { records }: UserCall) {
  const notes = services.map((service) => service.notes ?? '').join();
  if (/refuse this/i.test(notes)) return refused('JOB_ERROR', 'This booking is refused.');

  const somebodyElse = { userId: 0, jobRequestId: 0 };
  // The time is taken only once, so that the customer's next choice succeeds.
  const wasTooLate = records.jobs.find(({ userId }) => userId === somebodyElse.userId);
  if (!/too late/i.test(notes) || !times?.[0] || wasTooLate) return null;
  const { startDate, endDate } = times[0];
  // This job fills the wanted window and is also the reminder that the refusal has happened: once
  // a job with userId 0 exists, "too late" in the notes has no effect.
  records.jobs.add({ ...somebodyElse, status: JOB_STATUS.SCHEDULED, startDate, endDate });
  return noLongerFree();
}

function book(booking: Booking, call: UserCall) {
  // Both checks come before save, so that a refused booking leaves no request behind and uses up
  // no discounts.
  const refusal = provoked(booking, call);
  if (refusal) return refusal;
  if (isTaken(booking, call)) return noLongerFree();
  const request = save(booking, call);
  // As firstStatus never returns NEW, this applies only if the cart sent that status itself.
  if (request.status === NEW && request.times?.length) makeAppointment(request, call);
  return done({ jobRequestId: request.id });
}

/** Saves requests for several vehicles, but refuses work that takes longer than a working day. */
function bookTogether({ jobRequests }: { jobRequests: readonly Booking[] }, call: UserCall) {
  // The bookings are saved in order, and save spends all open discounts, so they go to the first
  // booking that isn't refused.
  const addJobRequestResults = jobRequests.map((booking) => {
    const { vehicleId } = booking;
    // Each service is measured on its own, and exactly 10 hours still pass. A code that isn't in
    // the list counts as 0 hours.
    const isTooLong = booking.services.some(
      ({ serviceCode = 0 }) => (services.get(serviceCode)?.hours ?? 0) > WORKING_DAY,
    );
    if (isTooLong) return { vehicleId, responseCode: RESPONSE_CODE.JOB_ERROR };
    return { vehicleId, responseCode: RESPONSE_CODE.SUCCESS, jobRequestStatus: save(booking, call).status };
  });
  // One refused booking is enough for PARTIAL_SUCCESS, and the code stays the same if all are
  // refused. The client has to look at the single results.
  const isRefused = addJobRequestResults.some(({ responseCode }) => responseCode !== RESPONSE_CODE.SUCCESS);
  return {
    ...done({ addJobRequestResults }),
    ...(isRefused && { responseCode: RESPONSE_CODE.PARTIAL_SUCCESS }),
  };
}

export const bookings: Operations = {
  '/job/addjobrequest': forUser(book),
  '/job/addjobrequests': forUser(bookTogether),
};
