/*
 * Combines the fixed settings of a step from stepTable with the live state of the booking flow and
 * the cart. The step's name is the input from which its title, buttons and error are derived,
 * while OpenStepComponent loads the step itself. Captions and the price follow the cart, so they
 * change as soon as a service turns the booking into a custom quote.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faAngleLeft } from '@fortawesome/free-solid-svg-icons/faAngleLeft';
import { faAngleRight } from '@fortawesome/free-solid-svg-icons/faAngleRight';
import { faCamera } from '@fortawesome/free-solid-svg-icons/faCamera';
import type { ErrorRecord } from '../../../shared/errors/error-record';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import { moneyText } from '../../../core/utilities/money';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { openPhotosDialog } from '../../../shared/photos/photos-dialog';
import { SnackBarService } from '../../../shared/snack-bar/snack-bar.service';
import { BottomBarDirective } from '../../../shared/widgets/bottom-bar.directive';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { JobRequestService } from '../../cart/job-request.service';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingAnswers } from '../../stored/booking-answers';
import type { StepName } from '../step-names';
import { StepButton, stepTable } from '../step-table';
import { OpenStepComponent } from './open-step.component';

const noPrice: ErrorRecord = {
  header: 'Oops!',
  message: 'We could not get your price. Please try again before you book.',
};

/** Shows the open step with its title, its errors and its buttons. */
@Component({
  selector: 'app-step-card',
  imports: [
    BottomBarDirective,
    ErrorComponent,
    IconComponent,
    MatButton,
    OpenStepComponent,
    TryAgainComponent,
  ],
  templateUrl: './step-card.component.html',
  styleUrl: './step-card.component.scss',
  host: { '[id]': 'step()' },
})
export class StepCardComponent {
  protected readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  protected readonly flow = inject(BookingFlow);

  /**
   * Also becomes the id of the host element, so a name may appear in only one card on the page at
   * a time.
   */
  readonly step = input.required<StepName>();

  protected readonly config = computed(() => stepTable[this.step()]);
  protected readonly error = computed(() => {
    const error = this.flow.error();
    // The flow holds one error together with the step it belongs to. Cards of other steps get null
    // and show nothing.
    return error?.step === this.step() ? error : null;
  });
  /** The price for narrow windows, which have no room for the cart beside the steps. */
  protected readonly price = computed(() => {
    // Checked before the total, so a custom quote shows no amount even if the quote has one.
    if (this.cart.isCustomQuote()) return { label: 'No instant quote' };
    const { total, currency } = this.cart.quote();
    // A total of 0 or a missing one gives null, so no price is shown instead of a zero.
    return total ? { label: 'Total', total: moneyText(total, currency?.code) } : null;
  });
  protected readonly noPrice = noPrice;
  protected readonly icons = { back: faAngleLeft, next: faAngleRight, photo: faCamera };

  protected caption(button: StepButton): string {
    // Only "Next" is ever renamed. On the last step with a custom quote it reads "Get custom
    // quote"; "Book Appointment" and "Submit for Approval" stay as they are.
    const asksForQuote = button === 'Next' && this.cart.isCustomQuote() && this.flow.isLastStep();
    return asksForQuote ? 'Get custom quote' : button;
  }

  /** Photos belong to a service, so the customer has to choose one first. */
  protected openPhotos(): void {
    // A service that is still being answered in the open step counts as well, though it isn't in
    // the cart yet.
    const isAboutService = this.cart.checkedServices().length > 0 || this.flow.openStep()?.describesService();
    // The dialog gets the photos signal itself and not a copy of its value, so both work on the
    // same list.
    if (isAboutService) void openPhotosDialog(this.modal, this.answers.photos);
    else this.snackBar.show('You must select at least one service.', 3);
  }
}
