/*
 * Wraps the cart with fixed settings for this page. It keeps no state: the photos are bound both
 * ways to the visit from its injector, so they aren't lost when this component is destroyed.
 */
import { Component, inject } from '@angular/core';
import { CartComponent } from '../../price/cart.component';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';

/** The cart where there is no room for it beside the steps. */
@Component({
  selector: 'app-single-service-cart',
  imports: [CartComponent],
  template: `
    <app-cart
      hideAddServicesButton
      hideVehicle
      [showConfirmMessage]="cart.isValid()"
      [showCustomQuoteButton]="false"
      [(photos)]="visit.photos"
    />
  `,
})
export class SingleServiceCartComponent {
  protected readonly cart = inject(JobRequestService);
  protected readonly visit = inject(BookingVisit);
}
