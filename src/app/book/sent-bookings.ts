import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../core/constants/jobs';
import { isAppointment } from '../core/jobs/job-request-state';
import { isJob, Visit } from '../core/records/job';
import { lookForAll } from '../core/requests/look-for-all';
import { done, Outcome } from '../core/requests/outcome';
import { answerOf } from '../core/requests/reply-of';
import { UserService } from '../core/user/user.service';
import { HOUR } from '../core/utilities/dates';
import { UtilitiesService } from '../core/utilities/utilities.service';

/** A booking has no id until the backend has taken it, so this stays until its customer has heard what became of it. */
export interface BookingNote {
  readonly cartId: string;
  /** A fleet has asked for several quotes at once, and finds them on a page of their own. */
  readonly isBulk: boolean;
  readonly vehicleIds: readonly number[];
  /** The requests that the vehicles had before, by id; null when they could not be had. */
  readonly former: readonly number[] | null;
  readonly sentAt: number;
}

/** What the backend has made of a vehicle's booking. */
export interface BookedRequest {
  readonly vehicleId?: number;
  readonly jobRequestId: number;
  readonly jobRequestStatus: number;
  readonly isAppointment: boolean;
}

export type FormerRequests = ReturnType<SentBookings['idsOf']>;

const NOTES = 'sentBookings';

const { SCHEDULED, ENROUTE } = JOB_STATUS;
const { NEW, PENDING, PRICING, PENDING_APPROVAL } = JOB_REQUEST_STATUS;

/** Notes on the device which bookings were sent, and finds them among the customer's appointments and quotes. */
@Service()
export class SentBookings {
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);

  /** After a day people have seen by other ways what became of a booking. */
  notes(): readonly BookingNote[] {
    const notes = this.utilitiesService.getRecord<readonly BookingNote[]>(NOTES) ?? [];
    return notes.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }

  add(note: BookingNote): void {
    this.forget(note.cartId);
    this.utilitiesService.setRecord(NOTES, [...this.notes(), note]);
  }

  /** Its customer has heard what became of it. */
  forget(id: string): void {
    const others = this.notes().filter(({ cartId }) => cartId !== id);
    if (others.length > 0) this.utilitiesService.setRecord(NOTES, others);
    else this.utilitiesService.removeLocal(NOTES);
  }

  /** The ids of all requests for the vehicles, also of those that are appointments by now. */
  async idsOf(vehicleIds: readonly number[]): Promise<readonly number[] | null> {
    return (await this.requestsFor(vehicleIds))?.map(({ jobRequestId }) => jobRequestId) ?? null;
  }

  /** Answers what has been added since. Until `isOver` more may come. */
  async look(
    { vehicleIds, former }: BookingNote,
    isOver: boolean,
  ): Promise<Outcome<readonly BookedRequest[]> | null> {
    let added: readonly BookedRequest[] = [];
    const findMissing = async () => {
      const requests = former && (await this.requestsFor(vehicleIds));
      if (!requests) return null;
      added = requests.filter(({ jobRequestId }) => !former.includes(jobRequestId));
      return vehicleIds.filter((id) => !added.some(({ vehicleId }) => vehicleId === id));
    };
    const outcome = await lookForAll(vehicleIds, findMissing, isOver);
    return outcome?.is === 'done' ? done(added) : outcome;
  }

  /** Of many vehicles the whole account's are asked for. */
  private async requestsFor(vehicleIds: readonly number[]): Promise<readonly BookedRequest[] | null> {
    const { id: userId = 0, master } = this.userService.user();
    const [vehicleId, ...others] = vehicleIds;
    const whose = others.length > 0 ? { userId, masterUserId: master ? userId : 0 } : { vehicleId };
    const [requests, jobs] = await Promise.all([
      answerOf(
        this.userService.findJobRequests({ ...whose, statuses: [NEW, PENDING, PRICING, PENDING_APPROVAL] }),
      ),
      answerOf(this.userService.getAllJobs({ ...whose, statuses: [SCHEDULED, ENROUTE] })),
    ]);
    if (!requests || !jobs) return null;
    return [...(jobs.jobs ?? []), ...(requests.jobRequests ?? [])]
      .map(toBookedRequest)
      .filter((request) => vehicleIds.includes(request.vehicleId ?? 0));
  }
}

const toBookedRequest = (visit: Visit): BookedRequest =>
  isJob(visit)
    ? {
        vehicleId: visit.vehicleId,
        jobRequestId: visit.jobRequestId,
        jobRequestStatus: NEW,
        isAppointment: true,
      }
    : {
        vehicleId: visit.vehicleId,
        jobRequestId: visit.id,
        jobRequestStatus: visit.status,
        isAppointment: isAppointment(visit),
      };
