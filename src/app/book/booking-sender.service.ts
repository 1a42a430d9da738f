import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { isJob, Job, JobRequest, ServiceLine, startOf } from '../core/records/job';
import type { Reply } from '../core/requests/api-response';
import { answerOf, replyOf } from '../core/requests/reply-of';
import { UserService } from '../core/user/user.service';
import { timestampFromDate } from '../core/utilities/dates';
import type { JobRequestPayload } from './cart/job-request-payload';

type BookingReply = Partial<Reply<{ jobRequestId: number }>>;

const { SCHEDULED, ENROUTE } = JOB_STATUS;
const { NEW, PENDING, PRICING, PENDING_APPROVAL } = JOB_REQUEST_STATUS;

/**
 * Sends bookings, each only once. One that got no answer may have been taken all the same, and whoever presses again
 * would book twice: so the customer's bookings are looked through before anything else is sent.
 */
@Service()
export class BookingSenderService {
  private readonly userService = inject(UserService);
  private unanswered: JobRequestPayload | null = null;

  /** Without a response code it is not known whether it is booked. */
  async send(booking: JobRequestPayload): Promise<BookingReply> {
    if (this.unanswered && this.unanswered.userId === booking.userId) {
      const known = await this.find(this.unanswered);
      if (known) return known;
    }
    const reply = await replyOf(this.userService.createJobRequest(booking));
    if (reply.responseCode) return reply;
    this.unanswered = booking;
    return (await this.find(booking)) ?? reply;
  }

  /** Null once it is certain that the booking was not taken. */
  private async find(booking: JobRequestPayload): Promise<BookingReply | null> {
    const { vehicleId } = booking;
    const [requests, jobs] = await Promise.all([
      answerOf(
        this.userService.findJobRequests({ vehicleId, statuses: [NEW, PENDING, PRICING, PENDING_APPROVAL] }),
      ),
      answerOf(this.userService.getAllJobs({ vehicleId, statuses: [SCHEDULED, ENROUTE] })),
    ]);
    if (!requests || !jobs) return {};
    this.unanswered = null;
    const all = [...(jobs.jobs ?? []), ...(requests.jobRequests ?? [])];
    const taken = all.find((visit) => isOf(booking, visit));
    if (!taken) return null;
    return {
      responseCode: RESPONSE_CODE.SUCCESS,
      jobRequestId: isJob(taken) ? taken.jobRequestId : taken.id,
    };
  }
}

/** A car has one appointment at a time. What has no time yet is known by its services and what was said about them. */
function isOf({ vehicleId, times, services }: JobRequestPayload, visit: Job | JobRequest): boolean {
  const slot = times?.[0];
  const isSame = slot
    ? startOf(visit) === timestampFromDate(slot.startDate)
    : !startOf(visit) && wishOf(services) === wishOf(visit.services);
  return visit.vehicleId === vehicleId && isSame;
}

const wishOf = (services: readonly ServiceLine[] = []) =>
  services
    .map(({ serviceCode, notes }) => `${serviceCode} ${notes ?? ''}`)
    .sort()
    .join();
