/*
 * Runs the scheduler against a fake `JobService` whose replies decide which times are free. `show`
 * sets the inputs and waits until the first load is taken in, and the tests then read the rendered
 * times or the result of `selectDateAndTime()`. A test that triggers another load has to wait
 * again with `answers` before it looks at the outcome.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { JobService } from '../../core/jobs/job.service';
import type { AvailabilityRequest } from '../../core/records/availability';
import type { Location } from '../../core/records/location';
import { dateFromTimestamp, HOUR, startOfDay } from '../../core/utilities/dates';
import { SavedVisit, ServiceSchedulerComponent } from './service-scheduler.component';

/**
 * Far enough ahead that 9 o'clock is beyond the shortest notice, whatever the hour at which the
 * tests run.
 */
const day = startOfDay(Date.now() + 48 * HOUR);
// Not every day has 24 hours.
const timeAt = (hour: number) => new Date(day).setHours(hour);
const at = (hour: number) => dateFromTimestamp(timeAt(hour));
const free = (from: number, to: number, optimized = false) => ({
  responseCode: 100,
  optimized,
  calendar: [{ day: at(0), times: [{ startDate: at(from), endDate: at(to) }] }],
});

describe('ServiceSchedulerComponent', () => {
  const getAvailability = vi.fn((_: AvailabilityRequest) => of<object>(free(9, 12)));

  beforeEach(() => {
    // Forgets the calls but keeps the default reply, so `mock.calls[0]` is the first request of
    // the current test.
    getAvailability.mockClear();
    TestBed.configureTestingModule({
      providers: [{ provide: JobService, useValue: { getAvailability } }],
    });
  });

  async function answers(fixture: ComponentFixture<unknown>): Promise<void> {
    await fixture.whenStable();
    // A reply is taken in over several promise steps. The timeout lets them finish, and the second
    // wait renders the signals that they have set.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  }

  async function show(jobRequest: SavedVisit, selectedLocation: Location = { id: 1 }, booked = false) {
    const fixture = TestBed.createComponent(ServiceSchedulerComponent);
    fixture.componentRef.setInput('jobRequest', { bookingHours: 1, ...jobRequest });
    fixture.componentRef.setInput('selectedLocation', selectedLocation);
    fixture.componentRef.setInput('booked', booked);
    await answers(fixture);
    return fixture;
  }

  const shownTimes = (element: HTMLElement) =>
    Array.from(element.querySelectorAll('fieldset:last-of-type label'), ({ textContent }) =>
      textContent.replace(/\s+/g, ' ').trim(),
    );

  // An `id` equal to the `jobRequestId` of the first service marks a request, and a different one
  // marks a job. In the last case both are undefined and therefore equal, but without an `id`
  // neither key is sent.
  it.each([
    ['a request', { id: 5, services: [{ jobRequestId: 5 }] }, { jobRequestId: 5 }],
    ['a job', { id: 7, services: [{ jobRequestId: 5 }] }, { jobId: 7 }],
    ['nothing that is saved', {}, {}],
  ])('loads free times on behalf of %s', async (_, jobRequest, expected) => {
    await show(jobRequest);
    const { jobRequestId, jobId } = getAvailability.mock.calls[0][0];
    expect(JSON.stringify({ jobRequestId, jobId })).toBe(JSON.stringify(expected));
  });

  it('offers the booked time first among the times of its day', async () => {
    // Only 9 to 12 is free, yet 14:00 stays, because a booked visit without a `locationId` may
    // keep its time.
    const { nativeElement, componentInstance } = await show({ startDate: at(14) }, { id: 1 }, true);
    expect(shownTimes(nativeElement as HTMLElement)).toEqual(['2:00 PM', '9:00 AM', '10:00 AM', '11:00 AM']);
    expect(componentInstance.selectDateAndTime()).toEqual({
      startTime: timeAt(14),
      times: [{ startDate: at(14), endDate: at(15), locationId: 1 }],
      dateTimeConfirmed: true,
    });
  });

  it("doesn't offer a time that is no longer free, unless it is booked", async () => {
    // The former time 14:00 is outside the free window, so the selection moves to 09:00, the first
    // time of the same day.
    const { nativeElement, componentInstance } = await show({
      times: [{ startDate: at(14), endDate: at(15) }],
    });
    expect(shownTimes(nativeElement as HTMLElement)).toEqual(['9:00 AM', '10:00 AM', '11:00 AM']);
    expect((nativeElement as HTMLElement).textContent).toContain('We no longer have availability');
    expect(componentInstance.selectDateAndTime()?.startTime).toBe(timeAt(9));
  });

  it("doesn't offer a refused time again, even if the backend lists it as free", async () => {
    const fixture = await show({});
    fixture.componentRef.setInput('takenTime', timeAt(9));
    // `takenTime` isn't part of the question, so changing it starts no load. Without this call,
    // the refused 09:00 would stay selected and there would be no choice to return.
    await fixture.componentInstance.updateAvailability();
    await answers(fixture);
    expect(shownTimes(fixture.nativeElement as HTMLElement)).toEqual(['10:00 AM', '11:00 AM']);
    expect(fixture.componentInstance.selectDateAndTime()?.startTime).toBe(timeAt(10));
  });

  it("doesn't move an appointment to a time that the customer hasn't chosen", async () => {
    const fixture = await show({ startDate: at(14) }, { id: 1 }, true);
    // The booked 14:00 is listed first and 09:00 second, so the third input is 10:00.
    const [, , ten] = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(
      'fieldset:last-of-type input',
    );
    ten.click();
    getAvailability.mockReturnValueOnce(of(free(12, 13)));
    fixture.componentRef.setInput('selectedLocation', { id: 2 });
    await answers(fixture);
    // 10:00 is still selected, since a booked visit gets no replacement, but only 14:00 and 12:00
    // are offered now.
    expect(fixture.componentInstance.selectDateAndTime()).toBeNull();
  });

  it('offers half hours on days for diagnoses, whatever the reply says', async () => {
    // An optimized reply alone would leave just 9:00. The rules for such a day override it with
    // steps of half an hour, up to 10:00, the last start for an hour of work.
    getAvailability.mockReturnValueOnce(of(free(9, 11, true)));
    const { nativeElement } = await show({}, { id: 1, isDiagDay: true });
    expect(shownTimes(nativeElement as HTMLElement)).toEqual(['9:00 AM', '9:30 AM', '10:00 AM']);
  });

  it('shows the free times of the place that the customer chose last', async () => {
    const replies = [new Subject<object>(), new Subject<object>()];
    for (const reply of replies) getAvailability.mockReturnValueOnce(reply);
    const fixture = await show({});
    fixture.componentRef.setInput('selectedLocation', { id: 2 });
    // Runs the effect at once, so that the second request is sent while the first is still
    // unanswered.
    TestBed.tick();
    // The replies arrive in reverse order. The first is no longer the latest question, so its 9:00
    // must not replace 13:00.
    replies[1].next(free(13, 14));
    replies[0].next(free(9, 10));
    await answers(fixture);
    expect(fixture.componentInstance.selectDateAndTime()?.times).toEqual([
      { startDate: at(13), endDate: at(14), locationId: 2 },
    ]);
  });
});
