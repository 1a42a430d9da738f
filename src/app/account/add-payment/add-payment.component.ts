/*
 * Frames the shared card form as a page of its own, with a heading and a line that names the
 * account's owner. The form does the work of adding the card; this component only listens to its
 * two outputs. The owner's line is derived from the user signal, so it follows a change of account
 * while the page is open.
 */
import { Component, computed, inject } from '@angular/core';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { stepBackOr } from '../../shared/links/step-back';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';
import { describePage } from '../../shared/page-description';
import { AddPaymentMethodComponent } from '../../shared/payment/add-payment-method.component';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';

/** The page on which a customer adds a card outside any booking. It then leads back to the page before. */
@Component({
  selector: 'app-add-payment',
  imports: [AddPaymentMethodComponent, IconComponent, VidadiMessageComponent],
  template: `
    <section class="page-narrow">
      <header class="page-heading">
        <app-icon [icon]="icons.card" />
        <h1>Add Payment Method</h1>
      </header>
      <p>
        The card will belong to the account of <strong>{{ owner() }}</strong>.
      </p>
      <app-vidadi-message message="Rest assured, we won't charge your card until your service is complete." />
      <app-add-payment-method
        class="card"
        (handleSuccessEvent)="goToPreviousPage()"
        (clickBackEvent)="goToPreviousPage()"
      />
    </section>
  `,
})
export class AddPaymentComponent {
  /**
   * Success and back both call this, so the page ends the same way whether or not a card was
   * added.
   */
  protected readonly goToPreviousPage = stepBackOr('/account');
  /**
   * Kept as the signal, not as its value: `owner` has to read it inside `computed` to be worked
   * out again.
   */
  private readonly user = inject(UserService).user;
  /** A link may have opened another account than the customer thinks. */
  protected readonly owner = computed(() =>
    [fullName(this.user()), this.user().email].filter(isNotEmpty).join(', '),
  );
  protected readonly icons = { card: faCreditCard };

  constructor() {
    describePage('Vidadi - Add Payment Method');
  }
}
