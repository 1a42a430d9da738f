/*
 * Shows the cart by itself and shares its photos with the booking's answers in both directions.
 * The cart, flow and answers are injected, so whoever opens it decides through the injector whose
 * booking it shows.
 */
import { Component, computed, inject } from '@angular/core';
import { CartComponent } from '../cart/cart.component';
import { BookingFlow } from './booking-flow';
import { BookingAnswers } from '../stored/booking-answers';
import { JobRequestService } from '../cart/job-request.service';

/** The cart in a dialog, for windows that have no room for it beside the steps. */
@Component({
  selector: 'app-single-service-cart',
  imports: [CartComponent],
  template: `
    <app-cart
      hideAddServicesButton
      hideVehicle
      [showConfirmMessage]="isComplete()"
      [showCustomQuoteButton]="false"
      [(photos)]="answers.photos"
    />
  `,
})
export class SingleServiceCartComponent {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  protected readonly answers = inject(BookingAnswers);
  /**
   * A valid cart is not enough while steps are still ahead.
   */
  protected readonly isComplete = computed(() => this.cart.isValid() && this.flow.isLastStep());
}
