import { inject, Service } from '@angular/core';
import type { ProcessedPhoto } from '../../core/records/photo';
import { UserService } from '../../core/user/user.service';
import { BookingFlow } from '../flow/booking-flow';
import { BookingVisit } from '../flow/booking-visit';
import type { StepName } from '../flow/step-names';
import { JobRequestService, KeptCart } from '../job-request.service';

interface Left {
  readonly userId: number;
  readonly cart: KeptCart;
  readonly passed: ReadonlySet<StepName>;
  readonly photos: readonly ProcessedPhoto[];
  readonly technicianName: string;
}

/**
 * What customers have chosen whose session ended on the way. It waits for the next booking page: there it is theirs
 * again, or gone.
 */
@Service()
export class LeftBooking {
  private readonly cart = inject(JobRequestService);
  private readonly userService = inject(UserService);
  private left: Left | null = null;

  keep(userId: number, { passed }: BookingFlow, { photos, technicianName }: BookingVisit): void {
    const cart = this.cart.keep();
    this.left = { userId, cart, passed: passed(), photos: photos(), technicianName: technicianName() };
  }

  isKeptFor(userId: number | undefined): boolean {
    return this.left?.userId === userId;
  }

  /** Resolves once the price stands, too. */
  async restore({ passed }: BookingFlow, { photos, technicianName }: BookingVisit): Promise<void> {
    const { left } = this;
    this.left = null;
    if (!left || left.userId !== this.userService.getCurrentUserData().id) return;
    passed.set(left.passed);
    photos.set(left.photos);
    technicianName.set(left.technicianName);
    await this.cart.restore(left.cart);
    // The link that began it has been followed.
    this.cart.preselectedProductIds = [];
  }
}
