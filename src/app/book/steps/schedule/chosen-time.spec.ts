/*
 * Tests how `ChosenTime` judges a chosen time, with the cart's own state and a stub for the flow.
 * Requests for availability stay open until a test calls their entry in `answers`, so each test
 * decides what is answered and in which order.
 */
import { TestBed } from '@angular/core/testing';
import type { Availability } from '../../../core/records/availability';
import type { Reply } from '../../../core/requests/api-response';
import { BookingAnswers } from '../../stored/booking-answers';
import { BookingFlow } from '../../pages/booking-flow';
import { JobRequestService } from '../../cart/job-request.service';
import { ChosenTime } from './chosen-time';

const start = '2027-03-02 09:00:00';
const slot = { startDate: start, endDate: '2027-03-02 10:00:00', locationId: 1 };
const offer = (startDate: string) => ({
  responseCode: 100,
  availability: [{ startDate, endDate: '2027-03-02 12:00:00' }],
});

describe('ChosenTime', () => {
  const flow = {
    showMessage: vi.fn(() => Promise.resolve()),
    refuse: vi.fn(),
    goTo: vi.fn(),
    // Without a step of this name `verify()` would return true before it asks for availability.
    steps: () => [{ name: 'schedule' }],
  };
  let cart: JobRequestService;
  let answers: ((reply: Partial<Reply<Availability>>) => void)[];
  let chosenTime: ChosenTime;

  beforeEach(() => {
    // The `flow` stub is shared by all tests, so its recorded calls have to be dropped.
    vi.clearAllMocks();
    answers = [];
    TestBed.configureTestingModule({
      providers: [ChosenTime, BookingAnswers, { provide: BookingFlow, useValue: flow }],
    });
    cart = TestBed.inject(JobRequestService);
    // Differs from the slot's location 1, so the expected `locationId: 2` shows that `verify()`
    // moves the time to the booking's place.
    cart.setLocation({ id: 2 });
    cart.setTime([slot]);
    vi.spyOn(cart, 'getAvailability').mockImplementation(() => new Promise((answer) => answers.push(answer)));
    chosenTime = TestBed.inject(ChosenTime);
  });

  // Each row gives the reply, whether the length has changed, the expected result and the expected
  // end. An offer from 09:00 matches the slot's start, so the end moves from 10:00 to 12:00. One
  // from 10:00 doesn't match, so the time is refused and keeps its end.
  it.each([
    ['is still free', { responseCode: 100 }, false, true, slot.endDate],
    ['gets the length of the changed services', offer(start), true, true, '2027-03-02 12:00:00'],
    ['is gone when the services fit only later', offer('2027-03-02 10:00:00'), true, false, slot.endDate],
    ['is gone', { responseCode: 305 }, false, false, slot.endDate],
    ['cannot be verified', {}, false, false, slot.endDate],
  ])('%s', async (_, reply, hasOtherLength, holds, endDate) => {
    vi.spyOn(cart, 'rescheduleRequired').mockReturnValue(hasOtherLength);
    const verified = chosenTime.verify();
    // The request is already open, since `verify()` runs up to it without a pause when no price is
    // being updated.
    answers[0](reply);
    expect(await verified).toBe(holds);
    expect(flow.goTo.mock.calls).toEqual(holds ? [] : [['schedule']]);
    expect(cart.jobRequest().times).toEqual([{ startDate: start, endDate, locationId: 2 }]);
  });

  it('gives every caller the result for the newest change', async () => {
    const both = Promise.all([chosenTime.verify(), chosenTime.verify()]);
    // The refusal belongs to the older check. That one drops it and returns the promise of the
    // second check, so both are true and no message appears.
    answers[0]({ responseCode: 305 });
    answers[1]({ responseCode: 100 });
    expect(await both).toEqual([true, true]);
    expect(flow.showMessage).not.toHaveBeenCalled();
  });

  it('does not check a time that the customer has to replace anyway', async () => {
    TestBed.inject(BookingAnswers).outcomes.set({ schedule: false });
    expect(await chosenTime.verify()).toBe(true);
    // No entry means that no request was made.
    expect(answers).toEqual([]);
  });
});
