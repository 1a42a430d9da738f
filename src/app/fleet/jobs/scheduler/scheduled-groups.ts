import { inject, Service } from '@angular/core';
import { JobRequestGroup, JobService } from '../../../core/jobs/job.service';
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

  schedule({ jobRequestIds }: JobRequestGroup, startTime: number, locationId?: number, component = '') {
    const start = dateFromTimestamp(startTime);
    const isScheduled = (jobs: readonly Job[]) =>
      jobs.length === jobRequestIds.length && jobs.some(({ startDate }) => startDate === start);
    return this.askOnce.ask<object>({
      what: 'your booking',
      place: PLACE,
      record: `group ${jobRequestIds.join()}`,
      isCostly: true,
      ...reading(() => this.visits.appointmentsOf(jobRequestIds), {
        // The list of quotes may be old.
        before: (jobs) => (jobs.length > 0 ? { is: 'outdated', now: 'appointment' } : null),
        look: (jobs) => (isScheduled(jobs) ? done({}) : failed()),
      }),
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
        look: (jobs) => (jobs.length > 0 ? failed() : done({})),
      }),
      send: () => this.jobService.unscheduleJobRequests({ jobRequestIds }, component).map(countedAsDone),
    });
  }
}
