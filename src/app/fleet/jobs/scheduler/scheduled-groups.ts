import { inject, Service } from '@angular/core';
import { isDenied, isReadyToSchedule } from '../../../core/jobs/job-request-state';
import { JobService } from '../../../core/jobs/job.service';
import { reading, Visits } from '../../../core/jobs/visits';
import type { Job, JobRequest } from '../../../core/records/job';
import { AskOnce } from '../../../core/requests/ask-once';
import { done, failed, OutdatedBy } from '../../../core/requests/outcome';
import { countedAsDone, replyOf } from '../../../core/requests/reply-of';
import { dateFromTimestamp } from '../../../core/utilities/dates';
import type { AppointmentGroup } from './appointment-groups';

const PLACE = "your fleet's appointments";

/** Schedules groups of quotes as appointments, and unschedules them. */
@Service()
export class ScheduledGroups {
  private readonly jobService = inject(JobService);
  private readonly visits = inject(Visits);
  private readonly askOnce = inject(AskOnce);

  schedule(group: AppointmentGroup, startTime: number, locationId?: number, component = '') {
    const { jobRequestIds, jobRequests } = group;
    const start = dateFromTimestamp(startTime);
    const isScheduled = (jobs: readonly Job[]) =>
      jobs.length === jobRequestIds.length && jobs.some(({ startDate }) => startDate === start);
    const { before, look } = reading<readonly Job[], object>(
      () => this.visits.appointmentsOf(jobRequestIds),
      {
        before: (jobs) => (jobs.length > 0 ? { is: 'outdated', now: 'appointment' } : null),
        look: (jobs) => (isScheduled(jobs) ? done({}) : failed()),
      },
    );
    return this.askOnce.ask<object>({
      what: 'your booking',
      place: PLACE,
      record: `group ${jobRequestIds.join()}`,
      isCostly: true,
      // The list of quotes may be old.
      before: async () => {
        const [booked, quotes] = await Promise.all([before?.(), this.presentQuotes(jobRequests)]);
        if (booked) return booked;
        const change = quotes?.find((quote) => quote.change)?.change;
        if (change) return { is: 'outdated', now: change };
        return quotes ? null : failed();
      },
      look,
      send: () =>
        this.jobService
          .scheduleJobRequests({ jobRequestIds, start, locationId }, component)
          .map(countedAsDone),
    });
  }

  /**
   * Answers the quotes as they are now, with what has happened to each since the page showed it, or null if they could
   * not be loaded.
   */
  async presentQuotes(shown: readonly JobRequest[]) {
    const replies = await Promise.all(
      shown.map(({ id }) => replyOf(this.jobService.getJobRequest({ jobRequestId: id }))),
    );
    if (replies.some(({ responseCode }) => !responseCode)) return null;
    return shown.map((quote, position) => {
      const now = { ...quote, ...replies[position].jobRequest };
      return { now, change: changeOf(quote, now) };
    });
  }

  unschedule({ jobRequestIds, selectedTime }: AppointmentGroup, component = '') {
    return this.askOnce.ask<object>({
      what: 'your cancellation',
      place: PLACE,
      record: `group ${jobRequestIds.join()}`,
      isCostly: true,
      ...reading(() => this.visits.appointmentsOf(jobRequestIds), {
        // If the reply to the scheduling was lost, there may be no appointments to cancel.
        before: (jobs) => (selectedTime || jobs.length > 0 ? null : done({})),
        look: (jobs) => (jobs.length > 0 ? failed() : done({})),
      }),
      send: () => this.jobService.unscheduleJobRequests({ jobRequestIds }, component).map(countedAsDone),
    });
  }
}

/** A quote that was unscheduled may have another status than before, and still be ready for a time. */
function changeOf(shown: JobRequest, now: JobRequest): OutdatedBy | null {
  if (isDenied(now)) return 'deleted';
  return isReadyToSchedule(now) && now.total === shown.total ? null : 'changed';
}
