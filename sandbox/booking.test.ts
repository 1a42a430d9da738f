/*
 * Tests booking, prices and fleet approvals by posting to the sandbox as a client would. Each test
 * compares replies before and after a change, or with one input varied, instead of relying on
 * fixed totals or dates. `ask` sends the requests, as the consumer unless another user is given.
 * The steps within a test depend on their order, since bookings and limits stay in force for the
 * requests that follow.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Availability } from '../src/app/core/records/availability.ts';
import type { Job, JobRequest } from '../src/app/core/records/job.ts';
import type { Quote } from '../src/app/core/records/quote.ts';
import type { ApiResponse } from '../src/app/core/requests/api-response.ts';
import { accounts } from './accounts.ts';
import { bearer, post } from './server.testing.ts';
import { sessionToken } from './tokens.ts';

const consumer = bearer(sessionToken(accounts.consumer));

/**
 * The reply type is only asserted, not checked. Refusals arrive in the body as well, so the tests
 * look at `responseCode` and not at an HTTP status.
 */
async function ask<Reply>(path: string, body: object, user = consumer): Promise<Reply & ApiResponse> {
  return (await post(path, body, user)).body as unknown as Reply & ApiResponse;
}

/**
 * Asks the same question every time, so that lists from before and after a booking can be
 * compared. Each entry is cut down to the fields that a booking sends.
 */
const times = async () => {
  const { availability = [] } = await ask<Availability>('/job/getavailability', {
    bookingHours: 2,
    optimized: true,
  });
  return availability.map(({ startDate, endDate }) => ({ startDate, endDate, locationId: 1 }));
};

test('a time that a customer has booked or scheduled is no longer free', async () => {
  // The first time is for the direct booking, the second for the quote that is scheduled
  // afterwards.
  const [first, second] = await times();
  const booking = {
    status: 1,
    vehicleId: 1,
    services: [{ serviceCode: 202, name: 'Front Brake Pads and Rotors', notes: 'They squeal' }],
    times: [first],
  };
  const { jobRequestId } = await ask<{ jobRequestId: number }>('/job/addjobrequest', booking);
  const { jobs } = await ask<{ jobs: Job[] }>('/job/findjobs', {});
  // The booking returns only the id of the request, so the appointment is found through the job
  // that carries this id.
  const appointment = jobs.find((job) => job.jobRequestId === jobRequestId);
  assert.equal(appointment?.startDate, first.startDate);
  assert.equal(appointment.services?.[0].notes, 'They squeal');

  assert.ok(!(await times()).some(({ startDate }) => startDate === first.startDate));
  // Sending the identical booking again must fail, because its time was taken by the first one.
  assert.equal((await ask('/job/addjobrequest', booking)).responseCode, 305);

  // A quote is scheduled in the same way.
  const { jobRequest } = await ask<{ jobRequest: JobRequest }>('/job/getjobrequest', { jobRequestId: 602 });
  // Sends the whole request back as the client does, with just the payment method and the time
  // replaced.
  const schedule = (slot: object) =>
    ask('/job/updatejobrequest', { jobRequest: { ...jobRequest, paymentMethodId: 1, times: [slot] } });
  // The quote is refused for the time taken above and accepted for the free one, which shows that
  // the time alone makes the difference.
  assert.equal((await schedule(first)).responseCode, 305);
  assert.equal((await schedule(second)).responseCode, 100);
  assert.ok(!(await times()).some(({ startDate }) => startDate === second.startDate));
});

test('a price depends on the services, the vehicle, the place and the discounts', async () => {
  const price = (serviceCodes: number[], more: object = {}) =>
    ask<Quote>('/transaction/getprice', { serviceCodes, vehicleId: 1, ...more });
  // `again` repeats the request for `both`, to prove that a price does not vary from one call to
  // the next.
  const [oil, both, again] = [await price([201]), await price([201, 240]), await price([201, 240])];
  assert.ok((both.total ?? 0) > (oil.total ?? 0));
  assert.deepEqual(both, again);
  assert.notEqual((await price([201], { vehicleId: 2 })).total, oil.total);
  assert.notEqual((await price([201], { locationId: 2 })).total, oil.total);

  const reduced = await price([201], { promoCodes: ['SPRING'] });
  // The code must lower the total by exactly 25, compared with the same service for the same
  // vehicle.
  assert.equal((oil.total ?? 0) - (reduced.total ?? 0), 25);
  // The price of a package includes its services.
  assert.equal((await price([530, 7001, 7002])).total, (await price([530])).total);
  assert.equal((await price([201, 256])).responseCode, 309);
});

test("a fleet's limits decide what its employees need an approval for", async () => {
  // The master sets the limits, and the driver asks for the prices that they apply to.
  const [master, driver] = [accounts.fleetMaster, accounts.fleetDriver].map((one) =>
    bearer(sessionToken(one)),
  );
  const needsApproval = async () => {
    const body = { serviceCodes: [202], vehicleId: 12 };
    return (await ask<Quote>('/transaction/getprice', body, driver)).approvalRequired;
  };
  const brakes = 22;
  // Before this test sets any limits, the driver needs an approval.
  assert.equal(await needsApproval(), true);
  // A maximum of 1000 covers the price, and a maximum of 0 does not. The last case keeps the
  // maximum at 0 but lists the brakes among the authorized products, which is enough by itself.
  for (const [limits, isNeeded] of [
    [{ maximum: 1000, authorizedProducts: '0' }, false],
    [{ maximum: 0, authorizedProducts: '0' }, true],
    [{ maximum: 0, authorizedProducts: `5,${brakes}` }, false],
  ] as const) {
    const criteria = { masterUserId: accounts.fleetMaster.userId, allowedIncrease: 0, ...limits };
    await ask('/job/updateapprovalcriteria', criteria, master);
    assert.equal(await needsApproval(), isNeeded);
  }
});
