import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { UserData } from '../../core/records/user-data';
import { UserService } from '../../core/user/user.service';
import { keepInTab, takeFromTab } from '../../core/utilities/tab-record';
import type { BookingFlow } from '../flow/booking-flow';
import type { BookingVisit } from '../flow/booking-visit';
import type { StepName } from '../flow/step-names';
import { JobRequestService, KeptCart } from '../job-request.service';

interface Left {
  /** 0 for a visitor. */
  readonly userId: number;
  readonly cart: KeptCart;
  readonly outcomes: readonly (readonly [step: StepName, isDone: boolean])[];
  readonly serviceAnswers: readonly (readonly [entry: string, answers: unknown])[];
  readonly photos: readonly ProcessedPhoto[];
  readonly technicianName: string;
  /** What a visitor has said. A customer's record knows it. */
  readonly whereabouts: Pick<UserData, 'zip' | 'state' | 'market' | 'prospectId'>;
}

const STORED = 'leftBooking';
/** Their forms hold a card or a password, which are entered again. */
const SECRET_STEPS: readonly StepName[] = ['payment', 'create_account'];

/**
 * What customers have chosen whose session ended on the way, or who reload the page. It waits for the next booking
 * page: there it is theirs again, or gone.
 */
@Service()
export class LeftBooking {
  private readonly router = inject(Router);
  private readonly cart = inject(JobRequestService);
  private readonly userService = inject(UserService);
  private left = this.beforeReload();

  keep(userId: number, flow: BookingFlow, visit: BookingVisit): void {
    this.left = this.describe(userId, flow, visit);
  }

  /** Of a card only its id is kept, and of photos what there is room for. */
  keepForReload(userId: number, flow: BookingFlow, visit: BookingVisit): void {
    const left = this.describe(userId, flow, visit);
    const { id, jobRequest } = left.cart;
    // It has been booked.
    if (jobRequest.id) return this.forgetForReload();
    const paymentMethod = { id: jobRequest.paymentMethod.id };
    const cart = { id, jobRequest: { ...jobRequest, paymentMethod } };
    const outcomes = left.outcomes.filter(([step]) => !SECRET_STEPS.includes(step));
    if (!keepInTab(STORED, { ...left, cart, outcomes }))
      keepInTab(STORED, { ...left, cart, outcomes, photos: [] });
  }

  forgetForReload(): void {
    keepInTab(STORED, null);
  }

  isKeptFor(userId = 0): boolean {
    return this.left?.userId === userId;
  }

  /** Answers whether there was something, once its price stands, too. */
  async restore({ outcomes }: BookingFlow, visit: BookingVisit): Promise<boolean> {
    const left = this.isKeptFor(this.userService.getCurrentUserData().id) ? this.left : null;
    this.left = null;
    if (!left) return false;
    this.userService.updateForThisVisit(left.whereabouts);
    outcomes.set(new Map(left.outcomes));
    visit.technicianName.set(left.technicianName);
    for (const [entry, answers] of left.serviceAnswers) visit.serviceAnswers.set(entry, answers);
    const priced = this.cart.restore(left.cart);
    visit.photos.set(await Promise.all(left.photos.map(withFile)).catch(() => []));
    await priced;
    // The link that began it has been followed.
    this.cart.preselectedProductIds = [];
    return true;
  }

  private describe(userId: number, { outcomes }: BookingFlow, visit: BookingVisit): Left {
    const { zip, state, market, prospectId } = this.userService.getCurrentUserData();
    return {
      userId,
      cart: this.cart.keep(),
      outcomes: [...outcomes()],
      serviceAnswers: [...visit.serviceAnswers],
      photos: visit.photos(),
      technicianName: visit.technicianName(),
      whereabouts: userId ? {} : { zip, state, market, prospectId },
    };
  }

  private beforeReload(): Left | null {
    const left = takeFromTab<Left>(STORED);
    // Whoever has seen another page since has left the booking.
    if (!left || this.router.currentNavigation()?.previousNavigation) return null;
    const { id, jobRequest } = left.cart;
    const { paymentMethods = [] } = this.userService.getCurrentUserData();
    const paymentMethod = paymentMethods.find((method) => method.id === jobRequest.paymentMethod.id) ?? {};
    return { ...left, cart: { id, jobRequest: { ...jobRequest, paymentMethod } } };
  }
}

/** A photo that outlived a reload has nothing but its address, which is the picture itself. */
async function withFile(photo: ProcessedPhoto): Promise<ProcessedPhoto> {
  return photo.file instanceof Blob ? photo : { ...photo, file: await (await fetch(photo.url)).blob() };
}
