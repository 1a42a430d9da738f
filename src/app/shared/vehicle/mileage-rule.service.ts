import { inject, Service } from '@angular/core';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';

@Service()
export class MileageRuleService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);

  /** Returns whether a fleet management company pays for the user's vehicles. Such companies want to know the mileage. */
  async isWantedByPayer(component: string): Promise<boolean> {
    // Visitors who come from a page about fleets have no account, so nobody pays for it.
    if (!this.authService.loggedIn()) return false;
    const reply = await replyOf(this.userService.getPaymentMethods(component));
    const { responseCode, paymentMethods = [] } = reply;
    if (!isDone(reply)) {
      this.eventTrackingService.trackErrorEvent(
        component,
        "error - unable to retrieve the user's payment method data.",
        this.userService.getPaymentMethodsForUser,
        { userId: this.userService.user().id },
        responseCode,
      );
    }
    return paymentMethods.some(({ fleetManagementCompany }) => isNotEmpty(fleetManagementCompany));
  }
}
