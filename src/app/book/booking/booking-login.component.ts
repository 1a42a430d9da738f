import { Component, inject } from '@angular/core';
import { openLoginDialog } from '../../login/login-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { BookingPage } from './booking-page';
import { KeptBooking } from './kept-booking.service';

/** Lets customers who began as visitors sign in on the way. */
@Component({
  selector: 'app-booking-login',
  template: `
    <p>
      Already a customer?
      <button type="button" class="link" (click)="login()">Login</button>
    </p>
  `,
  providers: [KeptBooking],
})
export class BookingLoginComponent {
  private readonly modal = inject(VidadiModalService);
  private readonly page = inject(BookingPage);
  private readonly keptBooking = inject(KeptBooking);

  /** What was chosen before stays, and becomes the customer's. */
  protected async login(): Promise<void> {
    if (!(await openLoginDialog(this.modal))) return;
    // The open step opens anew: it may have something to choose from now.
    this.page.isReady.set(false);
    await this.keptBooking.takeAlong();
    this.page.isReady.set(true);
  }
}
