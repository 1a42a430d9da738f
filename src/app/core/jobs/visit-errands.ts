import { inject, Service } from '@angular/core';
import { EMPTY, from, Observable, of, switchMap } from 'rxjs';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../constants/jobs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { Job, JobRequest } from '../records/job';
import type { ApiResponse } from '../requests/api-response';
import { Errands } from '../requests/errands';
import { answerOf, isDone, replyOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { timestampFromDate } from '../utilities/dates';
import { isAppointment } from './job-request-state';
import { JobService, Rescheduling } from './job.service';

type Visit = Job | JobRequest;

interface Cancellation extends ApiResponse {
  /** Somebody had cancelled it before, in another tab for instance: nothing was sent. */
  readonly wasCancelled?: boolean;
  /** It is no longer as the customer knew it: nothing was sent. */
  readonly isHeld?: boolean;
}

const { NEW } = JOB_REQUEST_STATUS;

const done = { responseCode: RESPONSE_CODE.SUCCESS };
const APPOINTMENTS = 'your appointments';
const REQUESTS = 'your appointments and quotes';

const startIn = (times: JobRequest['times']) => timestampFromDate(times?.[0]?.startDate ?? '');

/** Books, cancels and moves appointments, and requests for one: each only once, also when the reply gets lost. */
@Service()
export class VisitErrands {
  private readonly authService = inject(AuthService);
  private readonly jobService = inject(JobService);
  private readonly errands = inject(Errands);

  /** Makes an appointment of a priced request. */
  bookRequest({ jobRequest }: { readonly jobRequest: JobRequest }) {
    const { id: jobRequestId, times, services = [] } = jobRequest;
    return this.errands.run({
      subject: `book request ${jobRequestId}`,
      wish: { start: startIn(times), services: services.map(({ id }) => id) },
      place: APPOINTMENTS,
      send: () => this.jobService.updateJobRequest({ jobRequest }),
      find: async ({ wish }) => {
        const now = await this.request(jobRequestId);
        if (!now) return {};
        const isBooked = isAppointment(now) && startIn(now.times) === wish.start;
        return isBooked ? { ...done, jobRequestId, jobRequestStatus: NEW } : null;
      },
    });
  }

  /** Sent only if the customer agrees to it as it is by now, which may cost a fee that an old list doesn't know of. */
  cancelJob(body: { readonly jobId: number }, component: string, isAgreed?: (job: Visit) => boolean) {
    return this.cancel(
      `cancel job ${body.jobId}`,
      APPOINTMENTS,
      () => this.jobService.cancelJob(body, component),
      () => this.job(body.jobId),
      JOB_STATUS.CANCELLED,
      isAgreed,
    );
  }

  cancelRequest(
    body: { readonly jobRequestId: number },
    component = '',
    isAgreed?: (request: Visit) => boolean,
  ) {
    return this.cancel(
      `cancel request ${body.jobRequestId}`,
      REQUESTS,
      () => this.jobService.cancelJobRequest(body, component),
      () => this.request(body.jobRequestId),
      JOB_REQUEST_STATUS.CANCELLED,
      isAgreed,
    );
  }

  /** What an old list takes for a quote may be an appointment by now, which is held: cancelling it can cost a fee. */
  deleteQuote(body: { readonly jobRequestId: number }) {
    return this.cancelRequest(body, '', (visit) => !isAppointment(visit));
  }

  reschedule(body: Rescheduling, component: string) {
    const { jobId, startDate, locationId, paymentMethodId } = body;
    return this.errands.run({
      subject: `move job ${jobId}`,
      wish: { start: timestampFromDate(startDate), locationId, paymentMethodId },
      place: APPOINTMENTS,
      send: () => this.jobService.rescheduleJob(body, component),
      find: async ({ wish }) => {
        const job = await this.job(jobId);
        if (!job) return {};
        return timestampFromDate(job.startDate) === wish.start ? done : null;
      },
    });
  }

  /** Gives a request, which is no appointment yet, another time, place or card. */
  changeRequest(jobRequest: JobRequest, component: string) {
    const { id, locationId, paymentMethodId, times } = jobRequest;
    return this.errands.run({
      subject: `change request ${id}`,
      wish: [startIn(times), locationId, paymentMethodId],
      place: APPOINTMENTS,
      send: () => this.jobService.updateJobRequest({ jobRequest, preserveStatus: true }, component),
      find: async ({ wish }) => {
        const now = await this.request(id);
        if (!now) return {};
        const found = [startIn(now.times), now.locationId, now.paymentMethodId];
        return found.every((one, position) => one === wish[position]) ? { ...done, jobRequest: now } : null;
      },
    });
  }

  /** An old list may offer what is cancelled already, and a second cancellation could cost a second fee. */
  private cancel(
    subject: string,
    place: string,
    send: () => Observable<Cancellation>,
    look: () => Promise<Visit | null>,
    cancelled: number,
    isAgreed: (visit: Visit) => boolean = () => true,
  ) {
    const stillOpen = this.authService.watchSession();
    const sendIfNeeded = (visit: Visit | null) => {
      if (!stillOpen()) return EMPTY;
      if (visit?.status === cancelled) return of({ ...done, wasCancelled: true });
      return visit && !isAgreed(visit) ? of({ ...done, isHeld: true }) : send();
    };
    return this.errands.run<Cancellation, null>({
      subject,
      wish: null,
      place,
      send: () => from(look()).pipe(switchMap(sendIfNeeded)),
      find: async () => {
        const visit = await look();
        if (!visit) return {};
        return visit.status === cancelled ? done : null;
      },
    });
  }

  private async job(jobId: number): Promise<Job | null> {
    return (await answerOf(this.jobService.getJob({ jobId })))?.jobs?.[0] ?? null;
  }

  private async request(jobRequestId: number): Promise<JobRequest | null> {
    const reply = await replyOf(this.jobService.getJobRequest({ jobRequestId }));
    return (isDone(reply) && reply.jobRequest) || null;
  }
}
