/*
 * Wraps scheduling and unscheduling in requests that are checked before sending and can be
 * verified afterwards. Before sending, the present appointments and quotes show whether the
 * request still makes sense. If the outcome is in doubt, another look at the appointments decides
 * it. Both directions name the same record, built from the group's ids.
 */
import { inject, Service } from '@angular/core';
import { JobService } from '../../../core/jobs/job.service';
import { reading, Visits } from '../../../core/jobs/visits';
import type { Job } from '../../../core/records/job';
import { AskOnce } from '../../../core/requests/ask-once';
import { done, failed } from '../../../core/requests/outcome';
import { countedAsDone } from '../../../core/requests/reply-of';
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
    // Each quote needs an appointment, but only one has to begin at the requested start. For three
    // quotes at 9:00, appointments at 9:00, 9:30 and 10:00 count as scheduled, while two
    // appointments don't.
    const isScheduled = (jobs: readonly Job[]) =>
      jobs.length === jobRequestIds.length && jobs.some(({ startDate }) => startDate === start);
    const { before, look } = reading<readonly Job[], object>(
      () => this.visits.appointmentsOf(jobRequestIds),
      {
        // A single appointment is enough to hold back the whole group.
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
        // Both are read at the same time, but an existing appointment takes precedence over a
        // changed quote. Null lets the request go out. If the quotes can't be read the answer is a
        // failure, so nothing is scheduled from a list that may be old.
        const [booked, quotes] = await Promise.all([before?.(), this.visits.presentQuotes(jobRequests)]);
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

  unschedule({ jobRequestIds, selectedTime }: AppointmentGroup, component = '') {
    return this.askOnce.ask<object>({
      what: 'your cancellation',
      place: PLACE,
      record: `group ${jobRequestIds.join()}`,
      isCostly: true,
      ...reading(() => this.visits.appointmentsOf(jobRequestIds), {
        // If the reply to the scheduling was lost, there may be no appointments to cancel.
        before: (jobs) => (selectedTime || jobs.length > 0 ? null : done({})),
        // One remaining appointment means that the cancellation hasn't fully taken effect.
        look: (jobs) => (jobs.length > 0 ? failed() : done({})),
      }),
      send: () => this.jobService.unscheduleJobRequests({ jobRequestIds }, component).map(countedAsDone),
    });
  }
}
