import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { FieldTree, form, FormField } from '@angular/forms/signals';
import { MatButton, MatIconButton } from '@angular/material/button';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { Router } from '@angular/router';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { ConstantsService } from '../../core/constants.service';
import { LOCATION_TYPES } from '../../core/constants/places';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import { AuthService } from '../../core/session/auth.service';
import { AccountSetup } from '../../core/user/account-setup';
import type { LoginInvitation } from '../../login/login-invitation';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { SignupStopped } from '../../shared/errors/signup-stopped';
import { DigitsOnlyDirective } from '../../shared/forms/digits-only.directive';
import { PasswordFieldComponent } from '../../shared/forms/password-field.component';
import { RadioFieldComponent } from '../../shared/forms/radio-field.component';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { AddressFieldComponent } from '../../shared/location/address-field.component';
import { ChosenAddress } from '../../shared/location/chosen-address';
import { CardFieldsComponent } from '../../shared/payment/card-fields.component';
import { MerchantBadgeComponent } from '../../shared/payment/merchant-badge.component';
import { describePage } from '../../shared/page-description';
import { CellPhoneComponent } from '../../shared/phone-number/cell-phone.component';
import { vehicleDisplay } from '../../shared/pipes/vehicle-display.pipe';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { FormCarComponent } from '../form-car/form-car.component';
import type { MembershipSummary } from '../membership/membership';
import { priceText, takesCard } from '../membership/membership-summary';
import { PartnerSignup } from '../signup/partner-signup';
import { MemberRegistration } from './member-registration';
import { EnrolmentCard } from './enrolment-card';
import { emptyEnrolment, enrolmentRules, withChosenPlace } from './enrolment-data';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentService } from './enrolment.service';
import { MemberAccount } from './member-account';
import { NewMember } from './new-member';
import { NotServedComponent } from './not-served.component';

const noVehicle: ErrorRecord = {
  message: 'Please find your vehicle by the license plate or enter the make, model and year.',
  component: 'vehicle',
};

/** The form with which a visitor becomes a member. */
@Component({
  selector: 'app-enrolment',
  imports: [
    AddressFieldComponent,
    CardFieldsComponent,
    CellPhoneComponent,
    DigitsOnlyDirective,
    ErrorComponent,
    FormCarComponent,
    FormField,
    IconComponent,
    MatButton,
    MatError,
    MatFormField,
    MatIconButton,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    MerchantBadgeComponent,
    NotServedComponent,
    PasswordFieldComponent,
    RadioFieldComponent,
    SiteLinkDirective,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
    WaitingTextComponent,
  ],
  providers: [
    MemberRegistration,
    AccountSetup,
    EnrolmentCard,
    EnrolmentExchange,
    EnrolmentService,
    MemberAccount,
    { provide: ErrorStateMatcher, useExisting: EnrolmentComponent },
  ],
  templateUrl: './enrolment.component.html',
  styleUrl: './enrolment.component.scss',
})
export class EnrolmentComponent implements ErrorStateMatcher {
  private readonly enrolmentService = inject(EnrolmentService);
  private readonly card = inject(EnrolmentCard);
  private readonly member = inject(NewMember);
  private readonly authService = inject(AuthService);
  private readonly constantsService = inject(ConstantsService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  protected readonly signup = inject(PartnerSignup);

  protected readonly programme = this.signup.programme;
  protected readonly company = computed(() => this.signup.choice().companyDetails?.name);
  /** The membership that the visitor has chosen. It is missing only while it can't be loaded again. */
  protected readonly offer = this.signup.selectedMembership;
  protected readonly submitted = signal(false);
  /**
   * The progress that the form shows. The form changes only after a press: a late reply to a former page's request must
   * not remove fields that the visitor is filling in.
   */
  private readonly progress = signal(this.member.progress());
  /** The e-mail address of an account that an earlier attempt has created. */
  protected readonly accountEmail = computed(() => this.progress().email);
  protected readonly needsCard = computed(() => {
    const offer = this.offer();
    return !!offer && takesCard(offer) && !this.progress().hasCard;
  });
  private readonly declinedCards = computed(() => this.progress().declinedCards);
  protected readonly price = computed(() => {
    const offer = this.offer();
    return offer && takesCard(offer) ? priceText(offer, this.programme.per) : '';
  });

  private readonly data = signal(emptyEnrolment);
  protected readonly enrolmentForm = form(this.data, (path) =>
    enrolmentRules(path, {
      hasAccount: () => !!this.accountEmail(),
      takesCard: this.needsCard,
      zipLength: () => this.constantsService.ZIPCODE_LENGTH,
    }),
  );
  private readonly place = this.enrolmentForm.place().value;
  protected readonly chosenAddress = new ChosenAddress(this.place, (chosen) =>
    this.place.update((entered) => withChosenPlace(entered, chosen)),
  );
  private readonly attempted = signal(false);

  private readonly car = viewChild(FormCarComponent);
  protected readonly vehicle = computed(() => this.car()?.vehicleData());
  protected readonly isSearching = signal(false);
  /** Includes the plate or VIN, to tell it from similar vehicles. */
  protected readonly vehicleName = computed(() => {
    const vehicle = this.vehicle();
    return vehicleDisplay({ ...vehicle, license: vehicle?.license || vehicle?.vin });
  });

  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly isOutside = computed(
    () => this.error()?.responseCode === RESPONSE_CODE.NOT_IN_SERVICE_AREA,
  );
  /** Whether the visitor wants to know when we serve their area. Stays true until they leave the page. */
  protected readonly subscribed = signal(false);

  protected readonly cardForm = this.card.form;
  protected readonly labels = LOCATION_TYPES.map(({ name }) => name);
  protected readonly states = SELECT_LISTS.states.map(({ label }) => label);
  protected readonly icons = { vehicle: faCar, remove: faXmark };

  constructor() {
    describePage(`Vidadi - Vidadi ${this.programme.name} Program`, undefined, 'noindex, nofollow');
    // The gateway searches the page for the places of its fields. They exist only while a card is needed. After a card
    // was declined, they have to be empty.
    afterRenderEffect(() => {
      this.declinedCards();
      if (this.needsCard()) untracked(() => void this.prepareCard());
    });
  }

  isErrorState(): boolean {
    return false;
  }

  isSignalErrorState(field: FieldTree<unknown> | null): boolean {
    return this.attempted() && !!field && field().invalid();
  }

  protected trimName(): void {
    const { value } = this.enrolmentForm.person.name();
    value.set(value().trim());
  }

  protected useOtherEmail(): void {
    this.member.clear();
    this.progress.set(this.member.progress());
  }

  protected async prepareCard(): Promise<void> {
    const lackedFields = !this.cardForm.isReady();
    const problem = await this.card.prepare();
    const isSolved = lackedFields && this.error()?.component === 'card';
    if (problem || isSolved) this.error.set(problem);
  }

  protected loadOffer(): void {
    scrollTo(0, 0);
    if (!this.signup.isLoading()) void this.signup.load();
  }

  protected async enroll(): Promise<void> {
    await this.chosenAddress.settled();
    const offer = this.offer();
    if (this.submitted() || this.isSearching()) return;
    if (!offer) return this.loadOffer();
    if (this.authService.loggedIn()) return void this.router.navigate(['/appointments']);
    this.error.set(null);
    this.attempted.set(true);
    if (this.enrolmentForm().invalid()) {
      this.enrolmentForm().errorSummary()[0]?.fieldTree().focusBoundControl();
      return;
    }
    const vehicle = this.vehicle();
    // The copy brings the same error into view again.
    if (!vehicle) return this.error.set({ ...noVehicle });

    this.submitted.set(true);
    try {
      const isAsChosen = await this.enrolmentService.enroll(offer, vehicle, this.data(), this.progress());
      const membership = isAsChosen
        ? `You're enrolled in the Vidadi ${this.programme.name} Program.`
        : await this.otherMembershipMessage(offer);
      // A visitor who has left the page can come back and continue, so the progress stays.
      if (this.destroyRef.destroyed) return;
      // Nobody has signed in to the new account yet, so this leads to the login page first.
      const info: LoginInvitation = {
        email: this.member.progress().email ?? '',
        message: `${membership} Log in to see your benefits.`,
        isWarning: !isAsChosen,
      };
      await this.router.navigate(['/benefits'], { info });
      this.member.clear();
    } catch (failure) {
      const problem = failure instanceof SignupStopped ? failure.reason : {};
      // Card fields that are missing are now the answer to a press.
      this.error.set(problem && { ...problem, appearsByItself: false });
      if (!problem) this.changeAddress();
    } finally {
      this.progress.set(this.member.progress());
      this.submitted.set(false);
    }
  }

  /** Returns the message for an account that already had another membership. An account can only have one. */
  private async otherMembershipMessage({ membershipName }: MembershipSummary): Promise<string> {
    const name = await this.enrolmentService.membershipName();
    const other = name ? `“${name}”` : 'another membership';
    return `You're already enrolled in ${other}, so we haven't enrolled you in “${membershipName}”.`;
  }

  /** Moves the focus to the address. The form may have become shorter since the visitor left it. */
  private changeAddress(): void {
    const focus = () => this.enrolmentForm.place.address().focusBoundControl();
    if (!this.destroyRef.destroyed) afterNextRender({ read: focus }, { injector: this.injector });
  }
}
