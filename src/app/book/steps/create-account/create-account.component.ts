/*
 * Collects the contact details in a form that writes straight into BookingAnswers, and turns them
 * into an account when the step is completed. At the start it fills in what is already known: a
 * stored email, the campaign source and, once the phone code has loaded, the user's number.
 * complete() then works in a fixed order: check the form, sign up, and either book at once or
 * refresh the price and save a card that was entered earlier. The card comes last because it needs
 * the account.
 */
import { afterNextRender, Component, computed, inject, Injector, signal, viewChild } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatError, MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { CUSTOMER_TYPE, HIDE_TERMS } from '../../../core/constants/users';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { UserService } from '../../../core/user/user.service';
import { UtilitiesService } from '../../../core/utilities/utilities.service';
import { isNotEmpty } from '../../../core/utilities/emptiness';
import { getRandomizeReferralSources } from '../../../core/utilities/referral-sources';
import { ErrorsAfterSubmitDirective } from '../../../shared/forms/errors-after-submit.directive';
import { SiteLinkDirective } from '../../../shared/links/site-link.directive';
import { CellPhoneComponent } from '../../../shared/phone-number/cell-phone.component';
import { PhoneNumberService } from '../../../shared/phone-number/phone-number.service';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepOutcome } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { BookingPaymentService } from '../payment/booking-payment.service';
import { CustomerSignupService } from './customer-signup.service';
import { contactRules } from './contact-details';

/** The step that asks visitors for their contact details, and opens an account for them. */
@Component({
  selector: 'app-create-account',
  imports: [
    CellPhoneComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatCheckbox,
    MatError,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    SiteLinkDirective,
  ],
  providers: [CustomerSignupService],
  templateUrl: './create-account.component.html',
  styleUrl: './create-account.component.scss',
})
export class CreateAccountComponent extends BookingStep {
  private readonly injector = inject(Injector);
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly phoneNumbers = inject(PhoneNumberService);
  private readonly signup = inject(CustomerSignupService);
  private readonly bookingPaymentService = inject(BookingPaymentService);
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly answers = inject(BookingAnswers);
  private readonly errors = viewChild.required(ErrorsAfterSubmitDirective);

  private readonly user = this.userService.user;
  private readonly campaignSource = this.utilitiesService.getLocal('utm_source');
  /**
   * Read once when the step is created, so the fields that depend on it don't come or go while the
   * visitor is typing.
   */
  private readonly isNewFleetUser = this.userService.isNewFleetUser();

  /**
   * New fleet users and custom quotes get the field even if a number is known. Everyone else sees
   * it only as long as the user has none.
   */
  protected readonly showPhoneField = computed(
    () => this.isNewFleetUser || this.cart.isCustomQuote() || !this.user().phone,
  );
  protected readonly showCompanyField = this.isNewFleetUser;
  protected readonly hasExternalId = computed(() => this.user().customerType === CUSTOMER_TYPE.ZELK);
  /**
   * Starts open if a claim number was entered earlier, so that it isn't hidden from a visitor who
   * comes back to this step.
   */
  protected readonly showInsuranceField = signal(!!this.answers.contact().authorization);
  /** If a link has brought the visitor, it already says how they heard about us. */
  protected readonly hideReferral = isNotEmpty(this.campaignSource);
  protected readonly hideTerms = HIDE_TERMS;
  protected readonly referralSources = getRandomizeReferralSources();

  /**
   * The signal in BookingAnswers is the form's model, so each entry is stored there at once, and
   * complete() can pass on the contact without collecting it from the fields.
   */
  protected readonly contactForm = form(
    this.answers.contact,
    (path) => contactRules(path, { externalId: this.hasExternalId, company: () => this.showCompanyField }),
    // Enter does the same as the "Next" of the page.
    { submission: { action: async () => void this.flow.completeStep() } },
  );
  /** If the phone number is missing, the page only points that out: the visitor can book without it. */
  protected readonly showPhoneHint = computed(
    () => this.contactForm().touched() && !this.phoneNumbers.isValid(this.contactForm.phone().value()),
  );

  constructor() {
    super();
    // The two fields have opposite priorities. An email that was already entered wins over the
    // stored one, but a campaign source replaces an earlier referral: with the source
    // "newsletter", a former "friend" becomes "newsletter".
    this.answers.contact.update((contact) => ({
      ...contact,
      email: contact.email || this.utilitiesService.getLocal('email') || '',
      referral: this.campaignSource || contact.referral,
    }));
    // Not awaited, as a constructor can't wait. The form can be used before the number arrives.
    void this.readKnownPhone();
  }

  async complete(): Promise<StepOutcome> {
    // Nothing is sent while a rule is broken. The fields show their errors, and false tells the
    // page that no other message is needed.
    if (this.contactForm().invalid()) {
      this.errors().showErrors();
      return false;
    }
    // Has to be read now: once the customer is signed in, the steps are different.
    const isBookedHere = this.cart.isCustomQuote() && this.flow.isLastStep();
    const failure = await this.signup.createAccount(this.answers.contact());
    // A result means that the sign-up failed. It goes to the page as the error to show, and the
    // price and the card stay untouched, so the visitor can try again.
    if (failure) return failure;
    // This path ends here: it neither refreshes the price nor saves a card.
    if (isBookedHere) return 'book';
    // The price was an estimate for visitors until now.
    void this.cart.refreshPrice();
    return this.saveCard();
  }

  protected trim(field: 'accountName' | 'externalId'): void {
    const { value } = this.contactForm[field]();
    // Writes the trimmed text back into the form, so the rules and the sign-up see it without
    // spaces around it.
    value.set(value().trim());
  }

  protected toggleInsuranceField(): void {
    this.showInsuranceField.set(true);
    const focus = () => this.contactForm.authorization().focusBoundControl();
    // The field is rendered only after the signal has changed, so it can't take the focus before
    // that.
    afterNextRender({ read: focus }, { injector: this.injector });
  }

  protected trackEmailClick(): void {
    this.eventTrackingService.clickForm('email', 'create account');
  }

  private async readKnownPhone(): Promise<void> {
    const { phone, countryCode = 'US' } = this.user();
    // Has to finish before a number is read or checked for its country. The lines after it run
    // later, so they look at the user's fields and the contact as they are by then.
    await this.phoneNumbers.load();
    const known = this.phoneNumbers.read(phone, countryCode);
    // A number that was entered here earlier only counts while the field is shown.
    const isShown = this.showPhoneField();
    // Three cases: a number entered in the visible field stays, an empty visible field gets the
    // known number, and with a hidden field the known number replaces whatever was there. Using
    // update keeps what the visitor has typed into the other fields in the meantime.
    this.answers.contact.update((contact) => ({ ...contact, phone: (isShown && contact.phone) || known }));
  }

  /** Saves the card that was entered before there was an account. */
  private async saveCard(): Promise<StepOutcome> {
    // Without such a card there is nothing left to do, and the step is complete.
    const card = this.answers.newCard();
    if (!card) return true;
    // The gateway's token can be used only once.
    this.answers.newCard.set(null);
    // By now the account exists, whatever happens to the card. On a failure the error is therefore
    // sent to the payment step, where the customer has to enter a card again, because the one held
    // here is already cleared.
    const failure = await this.bookingPaymentService.addPaymentMethod(card, true);
    return failure ? { ...failure, step: 'payment' } : true;
  }
}
