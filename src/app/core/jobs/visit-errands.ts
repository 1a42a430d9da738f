import { inject, Service } from '@angular/core';
import { EMPTY, from, of, switchMap } from 'rxjs';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../constants/jobs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { JobRequest } from '../records/job';
import type { ApiResponse } from '../requests/api-response';
import { Errand, Errands } from '../requests/errands';
import { answerOf, isDone, replyOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { timestampFromDate } from '../utilities/dates';
import { JobService, Rescheduling } from './job.service';

type Outcome = Promise<Partial<ApiResponse> | null>;

interface Cancellation extends ApiResponse {
  /** Somebody had cancelled it before, in another tab for instance: nothing was sent. */
  readonly wasCancelled?: boolean;
}

const { NEW, CLAIMED } = JOB_REQUEST_STATUS;

const done = { responseCode: RESPONSE_CODE.SUCCESS };

/** Books, cancels and moves appointments, and requests for one: each only once, also when the reply gets lost. */
@Service()
export class VisitErrands {
  private readonly authService = inject(AuthService);
  private readonly jobService = inject(JobService);
  private readonly errands = inject(Errands);

  /** Makes an appointment of a priced request. Another choice of time or services is another errand. */
  bookRequest({ jobRequest }: { readonly jobRequest: JobRequest }) {
    const { id: jobRequestId, times, services } = jobRequest;
    const startDate = times?.[0]?.startDate ?? '';
    const isBooked = ({ status, times: slots }: JobRequest) =>
      (status === NEW || status === CLAIMED) &&
      timestampFromDate(slots?.[0]?.startDate ?? '') === timestampFromDate(startDate);
    return this.errands.run({
      name: `book request ${jobRequestId} for ${startDate}, services ${services?.map(({ id }) => id).join()}`,
      send: () => this.jobService.updateJobRequest({ jobRequest }),
      find: async () => {
        const reply = await replyOf(this.jobService.getJobRequest({ jobRequestId }));
        if (!isDone(reply) || !reply.jobRequest) return {};
        return isBooked(reply.jobRequest) ? { ...done, jobRequestId, jobRequestStatus: NEW } : null;
      },
    });
  }

  cancelJob(body: { readonly jobId: number }, component: string) {
    return this.cancel({
      name: `cancel job ${body.jobId}`,
      send: () => this.jobService.cancelJob(body, component),
      find: () => this.findJob(body.jobId, ({ status }) => status === JOB_STATUS.CANCELLED),
    });
  }

  cancelRequest(body: { readonly jobRequestId: number }, component = '') {
    return this.cancel({
      name: `cancel request ${body.jobRequestId}`,
      send: () => this.jobService.cancelJobRequest(body, component),
      find: async (): Outcome => {
        const reply = await replyOf(this.jobService.getJobRequest(body));
        if (!isDone(reply) || !reply.jobRequest) return {};
        return reply.jobRequest.status === JOB_REQUEST_STATUS.CANCELLED ? done : null;
      },
    });
  }

  reschedule(body: Rescheduling, component: string) {
    const start = timestampFromDate(body.startDate);
    return this.errands.run({
      name: `move job ${body.jobId} to ${body.startDate}`,
      send: () => this.jobService.rescheduleJob(body, component),
      find: () => this.findJob(body.jobId, ({ startDate }) => timestampFromDate(startDate) === start),
    });
  }

  /** An old list may offer what is cancelled already, and a second cancellation could cost a second fee. */
  private cancel({ name, send, find }: Errand<Cancellation>) {
    const stillOpen = this.authService.watchSession();
    const sendIfNeeded = (found: Partial<ApiResponse> | null) => {
      if (!stillOpen()) return EMPTY;
      return found?.responseCode ? of({ ...done, wasCancelled: true }) : send();
    };
    return this.errands.run({ name, send: () => from(find()).pipe(switchMap(sendIfNeeded)), find });
  }

  private async findJob(
    jobId: number,
    isAsWanted: (job: { readonly status: number; readonly startDate: string }) => boolean,
  ): Outcome {
    const job = (await answerOf(this.jobService.getJob({ jobId })))?.jobs?.[0];
    if (!job) return {};
    return isAsWanted(job) ? done : null;
  }
}
