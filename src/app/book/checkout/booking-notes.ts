import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/jobs';
import { isAppointment } from '../../core/jobs/job-request-state';
import { isJob, Visit } from '../../core/records/job';
import { lookForAll } from '../../core/requests/look-for-all';
import { done, Outcome } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { HOUR } from '../../core/utilities/dates';
import { UtilitiesService } from '../../core/utilities/utilities.service';

/**
 * A booking that was sent. It has no id before the backend answers, so this note helps to find it if the reply is lost. The
 * note is removed once the customer has read what became of the booking.
 */
export interface BookingNote {
  readonly cartId: string;
  /** A fleet has asked for several quotes at once. They are shown on the fleet's own page. */
  readonly isBulk: boolean;
  readonly vehicleIds: readonly number[];
  /** The ids of the requests that the vehicles had before; null if these could not be loaded. */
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

export type FormerRequests = ReturnType<BookingNotes['idsOf']>;

const NOTES = 'sentBookings';

const { SCHEDULED, ENROUTE } = JOB_STATUS;
const { NEW, PENDING, PRICING, PENDING_APPROVAL } = JOB_REQUEST_STATUS;

/** Stores on the device which bookings were sent, and finds them among the customer's appointments and quotes. */
@Service()
export class BookingNotes {
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);

  /** Leaves out notes that are older than a day: by then the customer has seen the appointment or the quote. */
  all(): readonly BookingNote[] {
    const notes = this.utilitiesService.getRecord<readonly BookingNote[]>(NOTES) ?? [];
    return notes.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }

  add(note: BookingNote): void {
    this.remove(note.cartId);
    this.utilitiesService.setRecord(NOTES, [...this.all(), note]);
  }

  /** To be called when the customer has read what became of the booking. */
  remove(id: string): void {
    const others = this.all().filter(({ cartId }) => cartId !== id);
    if (others.length > 0) this.utilitiesService.setRecord(NOTES, others);
    else this.utilitiesService.removeLocal(NOTES);
  }

  /** Answers the ids of all requests for the vehicles, including those that have become appointments. */
  async idsOf(vehicleIds: readonly number[]): Promise<readonly number[] | null> {
    return (await this.requestsFor(vehicleIds))?.map(({ jobRequestId }) => jobRequestId) ?? null;
  }

  /** Answers the requests that the backend has added for this booking. Before `isOver`, more of them may follow. */
  async findBooked(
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

  /** For several vehicles it loads the requests of the whole account. */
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
