/*
 * Brings together the price, the discounts, the promo code and the photos of the booking. The
 * quote and the services come straight from the cart's signals, while add-ons and photos come from
 * the parent. Changes that concern other parts of the page leave as events: SummaryComponent
 * answers them by checking the chosen time again, by showing that services can't be combined, or
 * by going to the services step. The price breakdown and the photos open in dialogs.
 */
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  inject,
  Injector,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faCamera } from '@fortawesome/free-solid-svg-icons/faCamera';
import { faDollarSign } from '@fortawesome/free-solid-svg-icons/faDollarSign';
import { faFileInvoiceDollar } from '@fortawesome/free-solid-svg-icons/faFileInvoiceDollar';
import { discountName } from '../../../core/records/discount';
import type { ProcessedPhoto } from '../../../core/records/photo';
import type { CatalogEntry } from '../../../core/records/service-item';
import { moneyText } from '../../../core/utilities/money';
import { AddDiscountComponent } from '../../cart/add-discount.component';
import { openPriceBreakdown } from '../../../price/price-breakdown-dialog';
import { SummaryAddOnsComponent } from '../../cart/summary-add-ons.component';
import { SummaryServicesComponent } from '../../cart/summary-services.component';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { openPhotosDialog } from '../../../shared/photos/photos-dialog';
import { MoneyPipe } from '../../../shared/pipes/money.pipe';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { JobRequestService } from '../../cart/job-request.service';
import { PromoCodeEntry } from '../../cart/promo-code-entry';

/** Shows what is booked and what it costs, and lets the customer change everything that has an effect on the price. */
@Component({
  selector: 'app-total-summary',
  imports: [
    AddDiscountComponent,
    IconComponent,
    MatButton,
    MoneyPipe,
    SummaryAddOnsComponent,
    SummaryServicesComponent,
  ],
  templateUrl: './total-summary.component.html',
  styleUrl: './total-summary.component.scss',
  host: { class: 'card' },
})
export class TotalSummaryComponent {
  private readonly cart = inject(JobRequestService);
  private readonly modal = inject(VidadiModalService);
  private readonly injector = inject(Injector);
  /**
   * Undefined while the form for the code isn't rendered, so each use has to allow for that.
   */
  private readonly promoForm = viewChild(AddDiscountComponent);

  readonly addOns = input<readonly CatalogEntry[]>([]);
  /** The photos of the booking. The customer adds and deletes them in the photo dialog. */
  readonly photos = model<readonly ProcessedPhoto[]>([]);
  readonly hideAddMoreServices = input(false, { transform: booleanAttribute });

  readonly changedServices = output();
  readonly uncombinableService = output();
  readonly clickAddServices = output();

  /**
   * The cart's own signal and not a copy, so a newly loaded price shows up here by itself.
   */
  protected readonly quote = this.cart.quote;
  protected readonly hasServices = computed(() => this.cart.jobRequest().services.length > 0);
  /** Discounts on a single service are shown next to its price instead. */
  protected readonly discounts = computed(() => {
    const { discounts } = this.quote();
    // One service with an active discount is enough to hide the whole list: with two discounts in
    // the quote and one such service, the result is null. It is also null if the quote has no
    // discounts or an empty list, so the template needs just one check.
    const isShownWithService = this.cart.jobRequest().services.some((service) => service.hasActiveDiscount);
    return discounts?.length && !isShownWithService ? discounts : null;
  });
  /**
   * Templates can reach only members of their class, so the imported function is made one.
   */
  protected readonly discountName = discountName;
  protected readonly promoCode = inject(PromoCodeEntry);
  protected readonly icons = { promo: faDollarSign, breakdown: faFileInvoiceDollar, photos: faCamera };

  /**
   * A missing amount is formatted as 0. The currency is read from the quote at each call, so the
   * text changes along with the quote.
   */
  protected money(amount = 0): string {
    return moneyText(amount, this.quote().currency?.code);
  }

  /** The pressed button disappears. The focus moves to its form, which stands further up in the page. */
  protected openPromoForm(): void {
    this.promoCode.openIn.set('total');
    // The form exists only after the signal set above has been rendered, so the focus has to wait
    // for that. The injector is passed because a click handler runs outside an injection context.
    afterNextRender(() => this.promoForm()?.focus(), { injector: this.injector });
  }

  protected openPriceBreakdownModal(): void {
    // Hands over the quote as it is at this moment, not the signal.
    void openPriceBreakdown(this.modal, { quote: this.quote(), hideApprovals: true });
  }

  protected openPhotosModal(): void {
    // Passes the model itself instead of its value. What the dialog writes into it goes through
    // the two-way binding to the parent, and so into the booking's answers.
    void openPhotosDialog(this.modal, this.photos);
  }
}
