/*
 * Connects the cart to the booking: each event of the cart goes straight to the flow, the chosen
 * time or the booked vehicle. The component keeps no booking state of its own. The template draws
 * the cart only once its code is there, and the page passes in the add-ons and which buttons to
 * show.
 */
import { booleanAttribute, Component, inject, input } from '@angular/core';
import type { CatalogEntry } from '../../core/records/service-item';
import { loadedCode } from '../../core/utilities/loaded-code';
import { CartComponent } from '../cart/cart.component';
import { BookingFlow } from './booking-flow';
import { BookingAnswers } from '../stored/booking-answers';
import { ChosenTime } from '../steps/schedule/chosen-time';
import { BookedVehicleService } from '../steps/vehicle/booked-vehicle.service';

/** Shows the cart beside the steps of a booking, and does what the customer asks for in it. */
@Component({
  selector: 'app-booking-cart',
  imports: [CartComponent],
  template: `
    @defer (when isLoaded()) {
      <app-cart
        [addOns]="addOns()"
        [hideVehicle]="flow.current() === 'vehicle'"
        [hideAddServicesButton]="hideAddServicesButton()"
        [showCustomQuoteButton]="showCustomQuoteButton()"
        [(photos)]="answers.photos"
        (clickAddServices)="flow.goTo('services')"
        (clickCustomQuoteButton)="flow.completeStep()"
        (changedServices)="chosenTime.verify()"
        (vehicleChanged)="bookedVehicle.choose($event)"
        (openAddVehicleModal)="bookedVehicle.openAddVehicleModal()"
        (uncombinableService)="flow.showUncombinable()"
      />
    }
  `,
})
export class BookingCartComponent {
  protected readonly flow = inject(BookingFlow);
  /**
   * The cart writes photos directly into these answers through the two-way binding.
   */
  protected readonly answers = inject(BookingAnswers);
  protected readonly chosenTime = inject(ChosenTime);
  protected readonly bookedVehicle = inject(BookedVehicleService);

  /** True once the code of the cart has loaded. The first step is shown before that. */
  protected readonly isLoaded = loadedCode(
    () => true,
    () => import('../cart/cart.component'),
  );

  readonly addOns = input<readonly CatalogEntry[]>([]);
  /**
   * The transform lets the bare attribute count as true.
   */
  readonly hideAddServicesButton = input(false, { transform: booleanAttribute });
  readonly showCustomQuoteButton = input(true);
}
