/*
 * Tests the scheduler through its requests, its page and the cart. Prices and the booking flow are
 * stubs, while each request for free times waits until `answer()` replies to it. A test creates
 * the component, answers its requests in turn and then calls `complete()`, which puts the proposed
 * time into the cart.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ConstantsService } from '../../../core/constants.service';
import type { AvailabilityRequest } from '../../../core/records/availability';
import { dateFromTimestamp, HOUR, startOfDay } from '../../../core/utilities/dates';
import { UtilitiesService } from '../../../core/utilities/utilities.service';
import { BookingFlowPricingService } from '../../cart/booking-flow-pricing.service';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { SCHEDULE_HINT } from './schedule-hint';
import { SchedulerComponent } from './scheduler.component';

/**
 * Midnight of a day well ahead, so that even the earliest slot lies in the future whenever the
 * tests run.
 */
const day = startOfDay(Date.now() + 48 * HOUR);
// Not every day has 24 hours.
const timeAt = (hour: number) => new Date(day).setHours(hour);
const at = (hour: number) => dateFromTimestamp(timeAt(hour));
/**
 * Two hours long, like the `bookingHours` of the quote: `slot(8)` lasts from 8 to 10.
 */
const slot = (hour: number) => ({ startDate: at(hour), endDate: at(hour + 2), locationId: 1 });
const free = (...hours: readonly number[]) => ({
  responseCode: 100,
  optimized: true,
  calendar: [{ day: at(0), times: hours.map(slot) }],
  providerDetails: [{ id: 61, firstName: 'Dana', lastName: 'Whitfield' }],
});

describe('SchedulerComponent', () => {
  const quote = { responseCode: 100, bookingHours: 2, servicePrices: [] };
  // A signal, so that a test can let the flow report an error while the component is already
  // shown.
  const refusal = signal<object | null>(null);
  const refuse = vi.fn();
  let cart: JobRequestService;
  let fixture: ComponentFixture<SchedulerComponent>;

  beforeEach(async () => {
    const pricing = { getPrice: () => Promise.resolve(quote) };
    TestBed.configureTestingModule({
      providers: [
        BookingAnswers,
        { provide: BookingFlow, useValue: { error: refusal, current: () => 'schedule', refuse } },
        { provide: BookingFlowPricingService, useValue: pricing },
      ],
    });
    const constants = TestBed.inject(ConstantsService);
    // Lets customers choose a technician, and keeps the other constants as they are.
    constants.updateAppConstants({ ...constants.getAppConstants(), allowProviderSelection: true });
    cart = TestBed.inject(JobRequestService);
    cart.setLocation({ id: 1 });
    await cart.addService({ serviceCode: 201 });
  });

  /** Replies to the open request for free times. Returns the technician for whom it asked. */
  async function answer(reply: object): Promise<number | undefined> {
    // Runs the pending effects first, since `expectOne` fails unless exactly one matching request
    // is open.
    TestBed.tick();
    const question = TestBed.inject(HttpTestingController).expectOne(({ url }) =>
      url.endsWith('/job/getavailability'),
    );
    question.flush(reply);
    // A timer fires only after the waiting promise callbacks, so the component has handled the
    // reply before the test goes on.
    await new Promise((resolve) => setTimeout(resolve));
    return (question.request.body as AvailabilityRequest).providerId;
  }

  // The hour 12 comes last in both replies, so `slot(12)` in the cart shows that the link decided
  // and not the order of the free times. The first request names no technician, the second asks
  // for 61.
  it('proposes the time and the technician of a link, but only once', async () => {
    const hint = { providerId: '61', selectedTime: String(timeAt(12)) };
    TestBed.inject(UtilitiesService).setRecord(SCHEDULE_HINT, hint);
    fixture = TestBed.createComponent(SchedulerComponent);
    expect(await answer(free(8, 10, 12))).toBeUndefined();
    expect(await answer(free(10, 12))).toBe(61);

    expect(await fixture.componentInstance.complete()).toBe(true);
    expect(cart.jobRequest()).toMatchObject({ times: [slot(12)], customerSelectedProviderId: 61 });
    expect(TestBed.inject(BookingAnswers).technicianName()).toBe('Dana Whitfield');
    expect(TestBed.inject(UtilitiesService).getLocal(SCHEDULE_HINT)).toBeNull();
  });

  // The first reply brings the technician's name and the times of everybody. The second, for 61
  // alone, finds nothing, so the first free time at 8 is booked and the preferred technician is
  // cleared.
  it('tells the customer that the chosen technician has no time, and offers the times of the others', async () => {
    cart.setPreferredTechnician(61);
    fixture = TestBed.createComponent(SchedulerComponent);
    await answer(free(8, 10));
    expect(await answer({ responseCode: 305 })).toBe(61);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    expect(page.textContent).toContain("Dana Whitfield isn't available for this appointment.");
    await fixture.componentInstance.complete();
    expect(cart.jobRequest()).toMatchObject({ times: [slot(8)], customerSelectedProviderId: null });
  });

  it('shows no message if the time that is no longer free was only its own proposal', async () => {
    fixture = TestBed.createComponent(SchedulerComponent);
    await answer(free(8, 10));
    // Not awaited, because its request is answered only in the next line.
    void fixture.componentInstance['selectTechnician'](61);
    expect(await answer(free(12))).toBe(61);
    await fixture.whenStable();
    // The time at 8 was proposed but never chosen, so its loss needs no message. The only time
    // left, at 12, takes its place.
    expect((fixture.nativeElement as HTMLElement).textContent).not.toContain('We no longer have');
    await fixture.componentInstance.complete();
    expect(cart.jobRequest().times).toEqual([slot(12)]);
  });

  it('tells the customer once that the chosen time is no longer free, and proposes another one', async () => {
    // Set before the component exists, so 10 counts as the customer's choice. The reply offers
    // only 8 and 12.
    cart.setTime([slot(10)]);
    fixture = TestBed.createComponent(SchedulerComponent);
    await answer(free(8, 12));
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const message = 'We no longer have availability on the date you previously selected.';
    expect(page.textContent).toContain(message);
    expect(refuse).toHaveBeenCalledExactlyOnceWith('schedule');
    // Once the flow shows an error of its own, the component's message has to disappear, or the
    // customer would read the same news twice.
    refusal.set({ message: 'Your chosen time is no longer available.' });
    await fixture.whenStable();
    expect(page.textContent).not.toContain(message);
    // The proposal alone doesn't touch the cart: the time at 10 stays until `complete()` replaces
    // it with 8.
    expect(cart.jobRequest().times).toEqual([slot(10)]);
    await fixture.componentInstance.complete();
    expect(cart.jobRequest().times).toEqual([slot(8)]);
  });
});
