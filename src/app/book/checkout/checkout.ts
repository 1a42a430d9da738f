import { DestroyRef, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ConstantsService } from '../../core/constants.service';
import { Outcome, reasonFor } from '../../core/requests/outcome';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { QuotesService } from '../../quotes/quotes.service';
import { bookingRefusal } from '../../shared/errors/booking-refusals';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { AgreedPrice } from './agreed-price';
import { BookingFlow } from '../pages/booking-flow';
import type { StepOutcome } from '../steps/booking-step';
import { JobRequestService } from '../cart/job-request.service';
import { LastBooking } from './last-booking';
import { BookingNotes } from './booking-notes';
import { BookedCart, BookingFollowUp } from './booking-follow-up';

const FAILED = 'Something went wrong. Please try again or give us a call if the problem persists.';

/** Books what is in the cart, and leaves the page. */
@Injectable()
export class Checkout {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly followUp = inject(BookingFollowUp);
  private readonly agreedPrice = inject(AgreedPrice);
  private readonly lastBooking = inject(LastBooking);
  private readonly notes = inject(BookingNotes);
  private readonly router = inject(Router);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly quotesService = inject(QuotesService);
  private readonly constantsService = inject(ConstantsService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The page that follows the booking. It is set once the backend has taken the booking. From then on, the booking is
   * not sent again, whatever fails.
   */
  private destination = '';

  async book(): Promise<StepOutcome> {
    // A customer who has left the page may be filling the cart for another booking.
    if (this.destroyRef.destroyed) return false;
    if (this.destination) return this.leave(this.destination);
    const services = this.cart.checkedServices();
    if (services.length === 0) return this.showMessage('Please select a service.');
    if (services.every(({ addon }) => addon))
      return this.showMessage('Please select at least one non-addon service.');
    // Without the customer's record, which may have failed to load at sign-in, nothing can be booked.
    await this.userService.settled();
    const vehicleIds = [this.cart.jobRequest().vehicle.id ?? 0];
    const mayBook = await this.lastBooking.mayBook(this.cart.id, vehicleIds, (id) => {
      this.destination = destinationOf(this.followUp.startLate(id));
    });
    if (mayBook === 'start over') {
      this.destination = '';
      this.flow.startOver();
    }
    if (mayBook !== true) return false;
    // The former requests are loaded while the price is being confirmed.
    const former = this.notes.idsOf(vehicleIds);
    if (!(await this.agreedPrice.holds()) || this.destroyRef.destroyed) return false;

    // By the time of the reply, the customer may be on another page, and the cart may hold another booking.
    const booked = this.followUp.describe();
    const stillOpen = this.authService.watchSession();
    void this.followUp.saveVehicle(booked);
    const { id: cartId } = this.cart;
    const outcome = await this.cart.createJobRequest(former);
    if (!stillOpen()) return false;
    const jobRequestId = outcome.is === 'done' && outcome.answer.jobRequestId;
    if (!jobRequestId) return this.explain(outcome);

    const areStored = this.followUp.start(booked, jobRequestId);
    this.snackBar.show('Job Request booked successfully');
    if (!this.destroyRef.destroyed) {
      this.destination = destinationOf(booked);
      this.quotesService.quoteShowInstantQuoteMessage = booked.isCustomQuote;
      // The photos are uploaded in the customer's session, which ends below.
      if (this.signsOut()) await this.followUp.reportPhotos(areStored);
      await this.leave(this.destination);
    }
    this.notes.remove(cartId);
    if (stillOpen()) void this.followUp.reportPhotos(areStored);
    return false;
  }

  private explain(outcome: Outcome<unknown>): Promise<false> | StepOutcome {
    if (!this.destroyRef.destroyed)
      return bookingRefusal(outcome) ?? this.showMessage(reasonFor(outcome, { message: FAILED }).message);
    // The customer has left this page. On other pages `AskOnce` reports the failure as well, and this message replaces
    // that one. A customer who has come back to this page reads only this message.
    if (outcome.is !== 'unknown')
      this.snackBar.show('Your last booking was not made. Please book it again.', 15);
    return false;
  }

  /** Whether the customer is signed out after the booking, as on a device that many people use. */
  private signsOut(): boolean {
    return !!this.constantsService.getAppConstants().autoLogout;
  }

  private async leave(destination: string): Promise<false> {
    if (!this.signsOut()) {
      await this.router.navigateByUrl(destination);
      return false;
    }
    this.userService.logout();
    // The client opens another page first. If "/book/newuser" is open already, the router would otherwise do nothing,
    // and the page would still show everything that was entered.
    await this.router.navigateByUrl('/', { skipLocationChange: true });
    await this.router.navigateByUrl('/book/newuser');
    return false;
  }

  private async showMessage(message: string): Promise<false> {
    // A customer who is leaving the page, for instance to sign in, can do nothing about the problem.
    if (!this.router.currentNavigation()) await this.flow.showMessage(message);
    return false;
  }
}

const destinationOf = ({ needsQuote }: BookedCart) => (needsQuote ? '/quotes' : '/appointments');
