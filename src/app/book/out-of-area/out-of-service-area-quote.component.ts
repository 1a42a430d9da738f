/*
 * Takes a visitor from a price in the cart to an estimate sent by e-mail. The form starts with
 * what is known of the user, and the phone number follows once its service has loaded. Submitting
 * runs through the dialog holder into `submit`, which hands the contact, vehicle and service to
 * the estimate service and keeps the result in `emailSent`. That flag decides in `ngOnDestroy`
 * whether closing also leads to the home page. Service, vehicle and user are read once at
 * creation, while the price keeps following the cart.
 */
import { Component, computed, inject, linkedSignal, OnDestroy, output, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router } from '@angular/router';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { BasicPriceBreakdownComponent } from '../../price/basic-price-breakdown.component';
import { ErrorComponent } from '../../shared/errors/error.component';
import { emailRule } from '../../shared/forms/email-rule';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { fullNameRule } from '../../shared/forms/name-rule';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';
import { dialogHolder } from '../../shared/modal/hold-dialog';
import { CellPhoneComponent } from '../../shared/phone-number/cell-phone.component';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { PhoneNumberService } from '../../shared/phone-number/phone-number.service';
import { phoneNumberRule } from '../../shared/phone-number/phone-number-rule';
import { JobRequestService } from '../cart/job-request.service';
import { EstimateService } from './estimate.service';

const COMPONENT = 'out-of-service-area-quote';

/** Shows visitors outside the service area what their service would cost, and sends it to them by e-mail. */
@Component({
  selector: 'app-out-of-service-area-quote',
  imports: [
    BasicPriceBreakdownComponent,
    CellPhoneComponent,
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    VidadiMessageComponent,
  ],
  templateUrl: './out-of-service-area-quote.component.html',
  host: { class: 'stack' },
})
export class OutOfServiceAreaQuoteComponent implements OnDestroy {
  private readonly cart = inject(JobRequestService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly estimates = inject(EstimateService);
  private readonly router = inject(Router);
  private readonly phoneNumbers = inject(PhoneNumberService);

  readonly closeEvent = output();

  // Read once from the cart, which changes when an account is created.
  private readonly service = this.cart.checkedServices().at(0);
  private readonly vehicle = this.cart.jobRequest().vehicle;
  /**
   * Without a checked service, `at(0)` gives undefined, so an empty cart makes this false. It is
   * worked out once and doesn't change while the component lives.
   */
  protected readonly canEstimate = !!this.service && !!this.vehicle.id;

  /** The last complete price. It stays while a new one is being loaded. */
  protected readonly quote = linkedSignal<
    ReturnType<JobRequestService['quote']>,
    ReturnType<JobRequestService['quote']> | null
  >({
    source: this.cart.quote,
    // If the cart reports A, then updating, then B, this gives A, A, B. If the first quote is
    // already updating, there is no previous value and the result is null, so readers must handle
    // null.
    computation: (quote, previous) => (quote.updating ? (previous?.value ?? null) : quote),
  });
  protected readonly error = this.estimates.error;
  protected readonly emailSent = signal(false);
  /**
   * `quoteForm` is declared further down. That works because a computed signal runs only when it
   * is first read, after all fields are set.
   */
  protected readonly busy = computed(() => this.quoteForm().submitting());

  private readonly holdDialog = dialogHolder();
  private readonly userAtStart = this.userService.getCurrentUserData();
  protected readonly quoteForm = form(
    signal({
      email: this.userAtStart.email ?? '',
      phone: null as PhoneData | null,
      name: this.userAtStart.firstName ? fullName(this.userAtStart) : '',
    }),
    (path) => {
      required(path.email);
      emailRule(path.email);
      phoneNumberRule(path.phone);
      fullNameRule(path.name);
    },
    { submission: { action: () => this.holdDialog(() => this.submit()) } },
  );

  constructor() {
    // Not awaited, so the visitor can already type while the phone code loads.
    void this.fillInPhone();
    // Checked once, on creation: an unpriced quote is tracked only if the price is still updating
    // at that moment.
    if (!this.cart.quote().updating) return;
    const { OOA_UNPRICED_QUOTE } = USER_EVENT_TYPE;
    this.estimates.track(OOA_UNPRICED_QUOTE, 'error', OOA_UNPRICED_QUOTE.label, {
      error: OOA_UNPRICED_QUOTE.label,
      serviceCode: this.service?.code ?? 'unknown',
      vehicleId: this.vehicle.id ?? 'unknown',
    });
  }

  ngOnDestroy(): void {
    this.estimates.leave();
    // Depends on the latest finished send. A visitor who closes without having sent the estimate
    // stays on the present page.
    if (this.emailSent()) void this.router.navigateByUrl('/');
  }

  protected trimName(): void {
    const { value } = this.quoteForm.name();
    value.set(value().trim());
  }

  protected clickEmailInput(): void {
    const { OOA_EMAIL_FIELD_CLICKED } = USER_EVENT_TYPE;
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', OOA_EMAIL_FIELD_CLICKED);
  }

  protected trackEmailOnBlur(): void {
    const email = this.quoteForm.email().value();
    const { OOA_EMAIL_FIELD_BLUR } = USER_EVENT_TYPE;
    // Leaving the field empty isn't tracked.
    if (email)
      this.estimates.track(
        OOA_EMAIL_FIELD_BLUR,
        'click',
        OOA_EMAIL_FIELD_BLUR.label,
        { email },
        ` email: ${email}`,
      );
  }

  private async submit(): Promise<void> {
    // The e-mail is taken out so that its trimmed form can replace it. Phone and name go on as
    // they are in the form.
    const { email, ...contact } = this.quoteForm().value();
    this.emailSent.set(
      await this.estimates.send({ ...contact, email: email.trim() }, this.vehicle, this.service),
    );
  }

  private async fillInPhone(): Promise<void> {
    // The default applies only to an undefined country code, not to null.
    const { phone, countryCode = 'US' } = this.userAtStart;
    await this.phoneNumbers.load();
    const field = this.quoteForm.phone().value;
    // The field is read after the wait, so a number entered in the meantime is kept. The stored
    // one is filled in only while the field is still null.
    field.update((entered) => entered ?? this.phoneNumbers.read(phone, countryCode));
  }
}
