/*
 * Shows the add-ons on offer and passes what the customer does with them to the selection. The
 * template checks for loading first, then for an error, so a retry replaces the error with the
 * spinner. The list needs only the add-ons, not their prices, and an empty one gets a notice. The
 * selection is provided by this component, so it lives as long as the step does.
 */
import { Component, inject } from '@angular/core';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../../../shared/waiting-text/waiting-text.component';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepOutcome } from '../booking-step';
import { JobRequestService } from '../../cart/job-request.service';
import { ServiceListComponent } from '../services/service-list/service-list.component';
import { ServiceSelection } from '../services/service-selection';
import { AddOnOffersService } from './add-on-offers.service';

/** The step that offers small services in addition to the chosen ones. Customers can skip it. */
@Component({
  selector: 'app-add-ons',
  imports: [
    ErrorComponent,
    ServiceListComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
    WaitingTextComponent,
  ],
  template: `
    @if (addOns.isLoading()) {
      <p class="waiting"><app-waiting-text waitingType="loadingAddons" /></p>
      <app-vidadi-spinner diameter="90" />
    } @else if (addOns.error()) {
      <app-error
        errorHeader="Oops!"
        errorMessage="We had a problem retrieving our add on catalog. Please try again."
      >
        <app-try-again (pressed)="addOns.reload()" />
      </app-error>
    } @else {
      <app-service-list
        showPrice
        [filteredList]="addOns.offers()"
        [selectedServices]="cart.jobRequest().services"
        (clickService)="selection.open($event, addOns.offers())"
        (deselectServiceEvent)="selection.remove($event)"
      />
      @if (addOns.offers().length === 0) {
        <p class="notice">There are no add-ons for your vehicle. Please continue.</p>
      }
    }
  `,
  styleUrl: '../services/waiting.scss',
  providers: [ServiceSelection],
  host: { class: 'stack' },
})
export class AddOnsComponent extends BookingStep {
  private readonly flow = inject(BookingFlow);
  protected readonly addOns = inject(AddOnOffersService);
  protected readonly cart = inject(JobRequestService);
  protected readonly selection = inject(ServiceSelection);

  /**
   * Doesn't ask whether anything was chosen, which is what lets customers skip the step.
   */
  async complete(): Promise<StepOutcome> {
    // Gives 'book' only if both hold: the cart is a custom quote and this is the last step. In the
    // other cases one of the negations is true, and so is the outcome. A custom quote with a step
    // still to come thus gives true.
    return !this.cart.isCustomQuote() || !this.flow.isLastStep() || 'book';
  }
}
