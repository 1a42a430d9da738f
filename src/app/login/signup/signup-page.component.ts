/*
 * Shows the sign-up form and, on submission, hands its values and what is known about the visitor
 * to `SignupService`, then goes on to the booking page. Whether the visitor is a fleet and came
 * through a sales representative decides which fields are visible, and the visibility of the
 * cardholder's name decides whether a card is needed. The card fields are loaded early for fleets
 * and again on demand. `AccountSetup`, `BillingCard` and `SignupService` are provided here, so
 * page and service work on the same card form.
 */
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { Router } from '@angular/router';
import { ConstantsService } from '../../core/constants.service';
import { PAYMENT_TYPE } from '../../core/constants/users';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { AccountSetup } from '../../core/user/account-setup';
import { UserService } from '../../core/user/user.service';
import { isReferrerFleet } from '../../core/utilities/page';
import { getRandomizeReferralSources } from '../../core/utilities/referral-sources';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { DigitsOnlyDirective } from '../../shared/forms/digits-only.directive';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { NewPasswordFieldsComponent } from '../../shared/forms/new-password-fields.component';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { describePage } from '../../shared/page-description';
import { CellPhoneComponent } from '../../shared/phone-number/cell-phone.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { accountRules, emptyAccount } from './account-data';
import { BillingCard } from './billing-card';
import { BillingDetailsComponent } from './billing-details.component';
import { SignupStopped } from '../../shared/errors/signup-stopped';
import { SignupService } from './signup.service';

/** Lets visitors become customers, for themselves or for a fleet. */
@Component({
  selector: 'app-signup-page',
  imports: [
    BillingDetailsComponent,
    CellPhoneComponent,
    DigitsOnlyDirective,
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatCheckbox,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    NewPasswordFieldsComponent,
    SiteLinkDirective,
    VidadiSpinnerComponent,
    WaitingTextComponent,
  ],
  providers: [AccountSetup, BillingCard, SignupService],
  templateUrl: './signup-page.component.html',
  styleUrl: './signup-page.component.scss',
})
export class SignupPageComponent {
  private readonly userService = inject(UserService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly signupService = inject(SignupService);
  private readonly billingCard = inject(BillingCard);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * `booleanAttribute` also takes strings: '' and 'true' give true, 'false' gives false.
   */
  readonly isFleet = input(false, { transform: booleanAttribute });
  /** The sales representative whose link brought the visitor here. */
  readonly salesRep = input<string | null>(null);

  /**
   * Worked out once during construction, so it must come after `userService`. `isFleetForm`
   * therefore changes later only through the `isFleet` input.
   */
  private readonly comesFromFleet = this.setFleetIfReferrerFleet();
  protected readonly isFleetForm = computed(() => this.isFleet() || this.comesFromFleet);

  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly cardForm = this.billingCard.form;
  protected readonly paymentTypes = [
    { value: PAYMENT_TYPE.CREDITCARD, label: 'Credit Card' },
    { value: PAYMENT_TYPE.VIDADI, label: 'Invoicing' },
  ] as const;
  protected readonly referralSources = getRandomizeReferralSources();

  private readonly accountData = signal(emptyAccount);
  protected readonly signupForm = form(
    this.accountData,
    (path) =>
      accountRules(path, {
        isFleet: this.isFleetForm,
        // Inputs receive their values after construction, so the representative has to be read
        // when the rule is evaluated. Read here directly, it would still be null.
        choosesPayment: () => !!this.salesRep(),
        zipLength: () => this.constantsService.ZIPCODE_LENGTH,
      }),
    {
      submission: {
        action: () => this.onSubmit(),
        // An invalid form does not reach `onSubmit`, so the error of the former attempt is removed
        // here and only the fields' own errors remain.
        onInvalid: () => this.error.set(null),
      },
    },
  );
  protected readonly submitted = computed(() => this.signupForm().submitting());
  /**
   * Follows the rule for the cardholder's name in `accountRules`. An invited fleet that picks
   * 'Credit Card' gives true. One that picks 'Invoicing', or a visitor without a representative,
   * gives false.
   */
  protected readonly paysByCard = computed(() => !this.signupForm.cardholderName().hidden());

  constructor() {
    describePage('Vidadi - Sign Up');
    // The gateway looks for the places of its fields on the page.
    afterNextRender(() => {
      // The answer is ignored on purpose: nobody has chosen to pay by card yet, and
      // `prepareCardFields` tries again when somebody does.
      if (this.isFleetForm()) void this.billingCard.prepare();
    });
    effect(() => {
      // `untracked` leaves `paysByCard` as the effect's only trigger. Otherwise signals read while
      // preparing, such as the form's readiness, could start it again.
      if (this.paysByCard()) untracked(() => void this.prepareCardFields());
    });
  }

  /**
   * The name's pattern allows no outer spaces: 'Ada Lovelace ' fails because of the last one, and
   * passes once trimmed.
   */
  protected trimName(): void {
    const name = this.signupForm.name();
    name.value.set(name.value().trim());
  }

  protected clickCardholderName(): void {
    this.eventTrackingService.clickForm('paymentname', 'sign up');
  }

  private async onSubmit(): Promise<void> {
    const { phone, ...data } = this.accountData();
    // The form's data allow a phone of null, but `NewAccount` does not, so this also narrows the
    // type for the call below.
    if (!phone) return;
    this.error.set(null);
    try {
      await this.signupService.signUp({
        ...data,
        phone,
        salesRep: this.salesRep(),
        isFleet: this.isFleetForm(),
        paysByCard: this.paysByCard(),
      });
      // Signing up takes several requests. A visitor who has gone elsewhere meanwhile must not be
      // pulled to the booking page.
      if (!this.destroyRef.destroyed) await this.router.navigate(['/book']);
    } catch (failure) {
      // A reason of null clears the error, since the form shows the problem itself. Unexpected
      // failures get an empty record, so they do not pass unnoticed.
      this.error.set(failure instanceof SignupStopped ? failure.reason : {});
    }
  }

  /** Loads the card fields. If that fails, a visitor who doesn't pay by card sees no error. */
  private async prepareCardFields(): Promise<void> {
    if (this.cardForm.isReady()) return;
    const problem = await this.billingCard.prepare();
    // Asked again after the wait, because the visitor may have switched to invoicing while the
    // fields were loading.
    if (problem && this.paysByCard()) this.error.set(problem);
  }

  /**
   * Returns whether the visitor counts as a fleet. Visitors from the site's pages about fleets do, until the client is
   * loaded again.
   */
  private setFleetIfReferrerFleet(): boolean {
    const user = this.userService.getCurrentUserData();
    // Either sign is enough. The stored flag keeps the answer true on a later visit to this page,
    // when the referrer may no longer tell.
    if (!isReferrerFleet() && !user.fleet) return false;
    this.userService.updateUserData({ fleet: true });
    return true;
  }
}
