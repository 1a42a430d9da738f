import { DestroyRef, inject, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { JobService } from '../../core/jobs/job.service';
import type { Availability, AvailabilityRequest } from '../../core/records/availability';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import type { ErrorRecord } from '../errors/error-record';
import { BookingRules, OfferedDay, offeredDays } from './offered-days';

const NOTHING_FREE = 'There is no availability for that time and location. Please try again.';
const FAILED = 'Something went wrong while fetching the availability for our technicians. Please try again.';

/** The error for a customer whose chosen time is no longer free. */
export const timeIsGone: ErrorRecord = {
  header: 'Bummer!',
  message:
    'We no longer have availability on the date you previously selected. ' +
    'Please choose a new date and time for your vehicle repair.',
  appearsByItself: true,
};

/** Loads the free times for a scheduler. If a later request fails, the times of the last successful reply stay. */
export class FreeTimes {
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly question = new LatestQuestion();

  readonly busy = signal(false);
  readonly error = signal<ErrorRecord | null>(null);
  readonly days = signal<readonly OfferedDay[]>([]);

  constructor(
    /** The name of the scheduler in the event log. */
    private readonly component: string,
    private readonly noAnswerHeader = 'Bummer!',
  ) {
    // Replies that come after the page was left are ignored.
    inject(DestroyRef).onDestroy(() => this.question.ask());
  }

  /** Returns null if there are no times to choose from, or if there has been a newer request in the meantime. */
  async ask(
    request: AvailabilityRequest,
    rules: BookingRules,
    credentials: 'user' | 'client',
    nothingFree = NOTHING_FREE,
  ): Promise<Partial<Availability> | null> {
    const isLatest = this.question.ask();
    this.error.set(null);
    this.busy.set(true);
    const { jobService } = this;
    const reply = await replyOf(
      credentials === 'user'
        ? jobService.getAvailabilityAuthed(request)
        : jobService.getAvailability(request),
    );
    const { responseCode, calendar = [], optimized } = reply;
    const days = offeredDays(calendar, { optimized, ...rules });
    const isFree = responseCode === RESPONSE_CODE.SUCCESS && days.length > 0;
    this.log(isFree, request, responseCode);
    if (!isLatest()) return null;

    this.busy.set(false);
    if (isFree) {
      this.days.set(days);
      return reply;
    }
    const isFull = responseCode === RESPONSE_CODE.NO_AVAILABILITY || calendar.length > 0;
    const header = responseCode ? 'Bummer!' : this.noAnswerHeader;
    this.error.set({ header, message: isFull ? nothingFree : FAILED, appearsByItself: true });
    return null;
  }

  private log(isSuccess: boolean, request: AvailabilityRequest, responseCode?: number): void {
    const outcome = [this.jobService.getAvailability, request, responseCode] as const;
    if (isSuccess) this.eventTrackingService.trackSuccessEvent(this.component, 'success', ...outcome);
    else this.eventTrackingService.trackErrorEvent(this.component, 'error', ...outcome);
  }
}
