import { inject, Service } from '@angular/core';
import { from, Observable, of, switchMap, throwError } from 'rxjs';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../constants/jobs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { Job, JobRequest } from '../records/job';
import type { ApiResponse } from '../requests/api-response';
import { Errand, Errands } from '../requests/errands';
import { RequestFailure } from '../requests/http-failure';
import { answerOf, isDone, replyOf } from '../requests/reply-of';
import type { SentErrand } from '../requests/sent-errands';
import { AuthService } from '../session/auth.service';
import { timestampFromDate } from '../utilities/dates';
import { isAppointment, isDenied } from './job-request-state';
import { JobService, Rescheduling, UpdatedJobRequest } from './job.service';

type Visit = Job | JobRequest;

interface Cancellation extends ApiResponse {
  /** Somebody had cancelled it before, in another tab for instance: nothing was sent. */
  readonly wasCancelled?: boolean;
  /** It is no longer as the customer knew it: nothing was sent. */
  readonly isHeld?: boolean;
}

/** What is to become of an appointment or a request. Whatever is asked for it next waits for that. */
interface VisitWish {
  readonly status?: number;
  /** The status that it had. */
  readonly former?: number;
  readonly isBooked?: boolean;
  readonly start?: number;
  readonly locationId?: number | null;
  readonly paymentMethodId?: number | null;
  readonly services?: readonly unknown[];
}

type Booking = ApiResponse & Partial<UpdatedJobRequest> & Pick<Cancellation, 'isHeld'>;

const { NEW, PENDING, SAVED, CANCELLED } = JOB_REQUEST_STATUS;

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
    const { id: jobRequestId, times, services = [], status } = jobRequest;
    const book = () => this.jobService.updateJobRequest({ jobRequest });
    return this.errands.run<Booking, VisitWish>({
      ...this.requestTrace(jobRequestId),
      wish: { isBooked: true, start: startIn(times), services: services.map(({ id }) => id) },
      // A list may be old. Whoever has just asked for another time means this one.
      send: (earlier) =>
        from(earlier ? Promise.resolve(null) : this.request(jobRequestId)).pipe(
          switchMap((now): Observable<Booking> => {
            if (!now || now.status === status || !(isAppointment(now) || isDenied(now))) return book();
            const jobRequestStatus = isDenied(now) ? now.status : NEW;
            return of({ ...done, jobRequestId, jobRequestStatus, isHeld: true });
          }),
        ),
    });
  }

  /** Sent only if the customer agrees to it as it is by now, which may cost a fee that an old list doesn't know of. */
  cancelJob(body: { readonly jobId: number }, component: string, isAgreed?: (job: Visit) => boolean) {
    return this.cancel(
      this.jobTrace(body.jobId),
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
      this.requestTrace(body.jobRequestId),
      () => this.jobService.cancelJobRequest(body, component),
      () => this.request(body.jobRequestId),
      CANCELLED,
      isAgreed,
    );
  }

  /** What an old list takes for a quote may be an appointment by now, which is held: cancelling it can cost a fee. */
  deleteQuote(body: { readonly jobRequestId: number }) {
    return this.cancelRequest(body, '', (visit) => !isAppointment(visit));
  }

  /** Approves a request, or saves it for later. */
  setStatus({ id: jobRequestId, status: former }: JobRequest, status: number) {
    return this.errands.run<ApiResponse, VisitWish>({
      ...this.requestTrace(jobRequestId),
      wish: { status, former },
      send: () => this.jobService.updateJobRequestStatus({ jobRequestId, status }),
    });
  }

  reschedule(body: Rescheduling, component: string) {
    const { jobId, startDate, locationId, paymentMethodId } = body;
    return this.errands.run<ApiResponse, VisitWish>({
      ...this.jobTrace(jobId),
      wish: { start: timestampFromDate(startDate), locationId, paymentMethodId },
      send: () => this.jobService.rescheduleJob(body, component),
    });
  }

  /** Gives a request, which is no appointment yet, another time, place or card. */
  changeRequest(jobRequest: JobRequest, component: string) {
    const { id, locationId, paymentMethodId, times } = jobRequest;
    return this.errands.run<Booking, VisitWish>({
      ...this.requestTrace(id),
      wish: { start: startIn(times), locationId, paymentMethodId },
      send: () => this.jobService.updateJobRequest({ jobRequest, preserveStatus: true }, component),
    });
  }

  /** An old list may offer what is cancelled already, and a second cancellation could cost a second fee. */
  private cancel(
    trace: Pick<Errand<Cancellation, VisitWish>, 'subject' | 'place' | 'find'>,
    send: () => Observable<Cancellation>,
    look: () => Promise<Visit | null>,
    status: number,
    isAgreed: (visit: Visit) => boolean = () => true,
  ) {
    const stillOpen = this.authService.watchSession();
    const sendIfNeeded = (visit: Visit | null) => {
      if (!stillOpen()) return throwError(() => new RequestFailure('The session has ended.'));
      if (visit?.status === status) return of({ ...done, wasCancelled: true });
      return visit && !isAgreed(visit) ? of({ ...done, isHeld: true }) : send();
    };
    return this.errands.run<Cancellation, VisitWish>({
      ...trace,
      wish: { status },
      send: () => from(look()).pipe(switchMap(sendIfNeeded)),
    });
  }

  private jobTrace(jobId: number) {
    return {
      subject: `job ${jobId}`,
      place: APPOINTMENTS,
      find: async ({ wish }: SentErrand<VisitWish>) => {
        const job = await this.job(jobId);
        if (!job) return {};
        const isDone = wish.status
          ? job.status === wish.status
          : timestampFromDate(job.startDate) === wish.start;
        return isDone ? done : null;
      },
    };
  }

  private requestTrace(jobRequestId: number) {
    return {
      subject: `request ${jobRequestId}`,
      place: REQUESTS,
      find: async ({ wish }: SentErrand<VisitWish>) => {
        const jobRequest = await this.request(jobRequestId);
        if (!jobRequest) return {};
        if (!isAsWished(jobRequest, wish)) return null;
        const jobRequestStatus = wish.isBooked ? NEW : jobRequest.status;
        return { ...done, jobRequestId, jobRequestStatus, jobRequest };
      },
    };
  }

  private async job(jobId: number): Promise<Job | null> {
    return (await answerOf(this.jobService.getJob({ jobId })))?.jobs?.[0] ?? null;
  }

  private async request(jobRequestId: number): Promise<JobRequest | null> {
    const reply = await replyOf(this.jobService.getJobRequest({ jobRequestId }));
    return (isDone(reply) && reply.jobRequest) || null;
  }
}

function isAsWished(now: JobRequest, wish: VisitWish): boolean {
  if (wish.status) {
    // What was approved may have gone on by itself, up to an appointment.
    const hasGoneOn = wish.status === PENDING && ![wish.former, SAVED, CANCELLED].includes(now.status);
    return now.status === wish.status || hasGoneOn;
  }
  if (startIn(now.times) !== wish.start) return false;
  if (wish.isBooked) return isAppointment(now);
  return now.locationId === wish.locationId && now.paymentMethodId === wish.paymentMethodId;
}
