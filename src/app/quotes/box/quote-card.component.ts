/*
 * Displays one quote from its inputs and reports each press through an output, without loading or
 * changing anything itself. The outputs carry no value, as the parent binds them per quote and
 * knows which one is meant. The chosen time and the parking details both come from one slot, so
 * they disappear together when the time is taken.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faReceipt } from '@fortawesome/free-solid-svg-icons/faReceipt';
import { faTrashCan } from '@fortawesome/free-solid-svg-icons/faTrashCan';
import { isPendingApproval } from '../../core/jobs/job-request-state';
import type { JobRequest } from '../../core/records/job';
import { timestampFromDate } from '../../core/utilities/dates';
import { isNotEmpty } from '../../core/utilities/emptiness';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { FullAddressPipe } from '../../shared/pipes/full-address.pipe';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';
import { DisplayPriceComponent } from '../../shared/price/display-price.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { QuoteContactComponent } from '../list/quote-contact.component';
import { TickedServicesComponent } from '../../shared/widgets/ticked-services.component';

/** Shows a quote with its price, and what the customer can do with it. */
@Component({
  selector: 'app-quote-card',
  imports: [
    DatePipe,
    DisplayPriceComponent,
    ErrorComponent,
    IconComponent,
    FullAddressPipe,
    MatButton,
    QuoteContactComponent,
    RouterLink,
    TickedServicesComponent,
    VehicleDisplayPipe,
    VidadiSpinnerComponent,
  ],
  templateUrl: './quote-card.component.html',
  styleUrl: './quote-card.component.scss',
  host: { class: 'card' },
})
export class QuoteCardComponent {
  /**
   * Carries its price in its own field quote, which is undefined while there is none. That is why
   * the code below reads quote().quote.
   */
  readonly quote = input.required<JobRequest>();
  /** Whether the quote belongs to the signed-in user, and not to a colleague. */
  readonly isOwn = input(true);
  /** Whether the quote's time is no longer free. Then the customer has to choose another one. */
  readonly isTimeTaken = input(false);
  readonly error = input<ErrorRecord | null>(null);
  /** The price is still being loaded. */
  readonly isPricing = input(false);
  readonly askForPrice = output();
  readonly showPriceBreakdown = output();
  readonly deleteQuote = output();
  /**
   * Asks for the dialog in which time, place and payment are chosen, whereas book takes the quote
   * with the time it already has.
   */
  readonly pickTime = output();
  readonly book = output();

  /**
   * If somebody else pays a part, the customer sees only their own share: with a total of 300 and
   * a customerTotal of 120, the card gets 120. Without a price the result is undefined.
   */
  protected readonly price = computed(() => {
    const { total, details } = this.quote().quote ?? {};
    return details?.hasAltPayer ? details.customerTotal : total;
  });
  protected readonly owner = computed(() => {
    const { userFirstName: firstName, userLastName: lastName } = this.quote();
    return fullName({ firstName, lastName });
  });
  protected readonly waitsForApproval = computed(() => isPendingApproval(this.quote()));
  /**
   * A colleague's quote can be seen but not booked, and neither can an own one that still waits
   * for approval.
   */
  protected readonly canBook = computed(() => this.isOwn() && !this.waitsForApproval());
  /**
   * Only the first time of a quote counts. Parking and start build on this value rather than on
   * the quote, so a taken time can't show up in either.
   */
  protected readonly slot = computed(() => (this.isTimeTaken() ? undefined : this.quote().times?.[0]));
  /**
   * Empty parts are left out before joining, so no stray separator remains: 'Garage' and 'Gate on
   * the left' give 'Garage. Gate on the left', and a label alone stands without a full stop.
   */
  protected readonly parking = computed(() =>
    [this.slot()?.label, this.slot()?.notes].filter(isNotEmpty).join('. '),
  );
  protected readonly start = computed(() => timestampFromDate(this.slot()?.startDate ?? ''));

  protected readonly icons = { delete: faTrashCan, price: faReceipt };
}
