import { Component, computed, DestroyRef, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FieldTree, form, FormField } from '@angular/forms/signals';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { ConstantsService } from '../../core/constants.service';
import { LOCATION_TYPES, PARKING_TYPES } from '../../core/constants/places';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Location } from '../../core/records/location';
import { codeOf, done, failed, Outcome, reasonFor } from '../../core/requests/outcome';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { LoggedRequest } from '../../core/tracking/user-event';
import { SavedPlaces } from '../../core/user/saved-places';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
import type { ErrorRecord } from '../errors/error-record';
import { DigitsOnlyDirective } from '../forms/digits-only.directive';
import { RadioFieldComponent } from '../forms/radio-field.component';
import { focusFirstError } from '../forms/show-errors';
import { dialogHolder } from '../modal/hold-dialog';
import { VidadiModalService } from '../modal/vidadi-modal.service';
import { CellPhoneComponent } from '../phone-number/cell-phone.component';
import { FullPageSpinnerComponent, uncoverPage } from '../spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../waiting-text/waiting-text.component';
import { MarketingBlurbComponent } from '../widgets/marketing-blurb.component';
import { SectionHeadingComponent } from '../widgets/section-heading.component';
import { AddressFieldComponent } from './address-field.component';
import { ChosenAddress } from './chosen-address';
import { openConfirmAddressModal } from './confirm-address-modal.component';
import {
  EnteredLocation,
  KnownAddress,
  knownOf,
  locationRules,
  toEntered,
  toKnownAddress,
  toLocation,
  withAddress,
} from './entered-location';
import { bookingFrame } from './location-frame';

/** The saved location, or the error that explains why it was not saved. */
export type NewLocationOutcome =
  | { readonly location: Location; readonly error?: undefined }
  | { readonly error: ErrorRecord; readonly location?: undefined };

/** The request that decides about the outcome, and its result. */
interface Decision {
  readonly request: LoggedRequest;
  readonly outcome: Outcome<{ readonly locationId?: number; readonly address?: Location }>;
  /** The market in which the check found the address. */
  readonly market?: string;
}

/** A request that the backend refused or did not answer. */
export interface LocationRefusal {
  readonly request: LoggedRequest;
  readonly location: Location;
  readonly responseCode?: number;
}

/** The form for a new location, which it also saves. Its host has the buttons, and calls `complete`. */
@Component({
  selector: 'app-new-location',
  imports: [
    AddressFieldComponent,
    CellPhoneComponent,
    DigitsOnlyDirective,
    FormField,
    FullPageSpinnerComponent,
    MarketingBlurbComponent,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    RadioFieldComponent,
    SectionHeadingComponent,
    WaitingTextComponent,
  ],
  providers: [{ provide: ErrorStateMatcher, useExisting: NewLocationComponent }],
  templateUrl: './new-location.component.html',
  host: { class: 'stack' },
})
export class NewLocationComponent implements ErrorStateMatcher {
  private readonly userService = inject(UserService);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly authService = inject(AuthService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly holdDialog = dialogHolder();

  /** The location to begin with. If it is saved already, the form saves it again only after a change. */
  readonly data = input<Location>({});
  /** What the user has entered in an earlier form, and the host doesn't have yet. */
  readonly begun = input<Location | null>(null);
  readonly frame = input(bookingFrame);
  /** Whether this component covers the page with a spinner while it saves. If not, the host does so. */
  readonly coversPage = input(false);
  readonly refused = output<LocationRefusal>();

  private readonly userAtStart = this.userService.getCurrentUserData();
  /**
   * The phone number that a customer's record already has. Visitors always have to enter theirs, even if an earlier
   * form has it.
   */
  private readonly knownPhone =
    this.authService.loggedIn() && !isEmpty(this.userAtStart.phone) && this.userAtStart.phone;

  private readonly knownOfUser = computed<Location>(() => {
    const { zip, countryCode = 'US' } = this.userAtStart;
    const { asksForPhone } = this.frame();
    if (asksForPhone === 'if unknown') return { zip };
    return asksForPhone === 'everybody' && this.knownPhone ? { phone: this.knownPhone, countryCode } : {};
  });
  private readonly start = computed(() => toEntered({ ...this.knownOfUser(), ...this.data() }));
  /** The location that the host has, and the form's content for it: at first `data`, and then what was saved last. */
  private readonly known = linkedSignal(() => ({ location: this.data(), entered: this.start() }));
  private readonly entered = linkedSignal(() => {
    const begun = this.begun();
    return begun ? toEntered(begun) : this.start();
  });
  /** An address that the map service, the customer or the backend has confirmed. */
  private readonly knownAddress = linkedSignal<KnownAddress>(() => this.begun() ?? this.data());
  protected readonly chosenAddress = new ChosenAddress(this.entered, (place) => {
    const address = toKnownAddress(place);
    this.knownAddress.set(address);
    this.entered.update((entered) => withAddress(entered, address));
  });
  protected readonly isBareStreet = computed(() => !!knownOf(this.entered(), this.knownAddress()).bareStreet);

  protected readonly locationForm = form(this.entered, (path) =>
    locationRules(
      path,
      () => {
        const { asksForPhone } = this.frame();
        return asksForPhone === 'everybody' || (asksForPhone === 'if unknown' && !this.knownPhone);
      },
      () => this.constantsService.ZIPCODE_LENGTH,
    ),
  );
  readonly isValid = computed(() => this.locationForm().valid());
  private readonly isUnchanged = computed(
    () => JSON.stringify(this.entered()) === JSON.stringify(this.known().entered),
  );
  /** The location in the form if the host doesn't have it yet, complete or not. Otherwise null. */
  readonly change = computed(() =>
    this.isUnchanged() ? null : toLocation(this.entered(), this.knownAddress()),
  );
  /** The phone number in the form, for hosts that save it in the customer's record. */
  readonly phone = computed(() => this.entered().phone);
  private readonly attempted = signal(false);
  private completing = false;
  protected readonly sending = signal(false);

  protected readonly states = SELECT_LISTS.states.map(({ label }) => label);
  protected readonly countries = SELECT_LISTS.countries.map(({ label }) => label);
  protected readonly locationTypes = LOCATION_TYPES.map(({ name }) => name);
  protected readonly parkingTypes = PARKING_TYPES.map(({ name }) => name);

  /** Checks and saves what was entered. Returns null if the customer has to correct something in the form. */
  async complete(): Promise<NewLocationOutcome | null> {
    if (this.completing) return null;
    const { location } = this.known();
    if (location.id && this.isUnchanged()) return { location };
    this.completing = true;
    try {
      this.sending.set(true);
      await this.chosenAddress.settled();
      this.sending.set(false);
      if (this.destroyRef.destroyed) return null;
      this.attempted.set(true);
      return this.isValid() ? await this.holdDialog(() => this.save()) : this.showErrors();
    } finally {
      this.completing = false;
    }
  }

  isErrorState(): boolean {
    return false;
  }

  isSignalErrorState(field: FieldTree<unknown> | null): boolean {
    if (!field?.().invalid()) return false;
    return this.attempted() || (this.frame().showsErrors === 'when left' && field().touched());
  }

  protected trackFormClick(field: string): void {
    this.eventTrackingService.clickForm(field, this.frame().component);
  }

  protected trackChoice(field: 'label' | 'type', name: string): void {
    const { component, choiceNames } = this.frame();
    if (choiceNames) return this.trackFormClick(choiceNames[field]);
    const { SELECT_LOCATION_TYPE, SELECT_PARKING_TYPE } = USER_EVENT_TYPE;
    const eventType = field === 'label' ? SELECT_LOCATION_TYPE : SELECT_PARKING_TYPE;
    const choice = this.eventTrackingService.custom(eventType, name);
    this.eventTrackingService.trackClickEvent(component, 'click', choice);
  }

  protected trackState(name: string): void {
    const { component, tracksAll } = this.frame();
    const choice = this.eventTrackingService.custom(USER_EVENT_TYPE.SELECT_STATE, name);
    if (tracksAll) this.eventTrackingService.trackClickEvent(component, 'click', choice);
  }

  private showErrors(): NewLocationOutcome | null {
    // The page is still covered if it has waited for the address, and then nothing below can take the focus.
    uncoverPage();
    focusFirstError(this.locationForm);
    const { reminders } = this.frame();
    const fields = Object.keys(this.entered()) as (keyof EnteredLocation)[];
    const missing = fields.filter((field) => this.locationForm[field]().invalid());
    const isReminder = missing.every((field) => reminders[field]);
    return isReminder ? { error: { header: 'Oops!', message: reminders[missing[0]] } } : null;
  }

  private async save(isConfirmed = false): Promise<NewLocationOutcome | null> {
    const stillOpen = this.authService.watchSession();
    const entered = this.entered();
    const sent = {
      ...(this.frame().asksForPhone === 'if unknown' && this.knownPhone && { phone: this.knownPhone }),
      ...toLocation(entered, this.knownAddress()),
    };
    this.sending.set(true);
    const { request, outcome, market } = await this.send(sent, isConfirmed, stillOpen);
    this.sending.set(false);
    if (!stillOpen() || this.destroyRef.destroyed) return null;

    if (outcome.is === 'done') {
      const { locationId: id, address } = outcome.answer;
      const location = { ...sent, ...(market && { market }), ...address, id };
      this.known.set({ location, entered });
      return { location };
    }
    const responseCode = codeOf(outcome);
    this.refused.emit({ request, location: sent, responseCode });
    if (responseCode === RESPONSE_CODE.INVALID_ADDRESS) return this.confirmAddress(sent);
    const { refusals, otherFailure, checkFailed = otherFailure } = this.frame();
    const failure = request === this.userService.validateLocation ? checkFailed : otherFailure;
    return { error: reasonFor(outcome, refusals[responseCode ?? 0] ?? failure) };
  }

  /** The backend doesn't know the address. Asks the customer whether it is correct, and then saves it all the same. */
  private async confirmAddress(location: Location): Promise<NewLocationOutcome | null> {
    if (!(await openConfirmAddressModal(this.modal, this.frame().unknownAddress))) return null;
    this.knownAddress.set({ ...location, override: true });
    return this.save(true);
  }

  /**
   * Checks the address and saves it. If the check refuses the address, that decides; otherwise the result of saving
   * does.
   */
  private async send(location: Location, isConfirmed: boolean, stillOpen: () => boolean): Promise<Decision> {
    const { caller, checksSuggested } = this.frame();
    const isVouchedFor = isConfirmed || (location.override && !checksSuggested);
    const check = isVouchedFor ? null : await replyOf(this.userService.validateLocation(location, caller));
    // Another tab may have signed in somebody else, whose account must not get the place.
    if (check && (!isDone(check) || !stillOpen()))
      return { request: this.userService.validateLocation, outcome: failed(check.responseCode) };

    const market = check?.market;
    if (!this.authService.loggedIn()) {
      const reply = await replyOf(this.userService.newLocation(location, caller));
      const isKept = reply.responseCode === RESPONSE_CODE.SUCCESS;
      const outcome = isKept ? done(reply) : failed(reply.responseCode);
      return { request: this.userService.newLocation, outcome, market };
    }
    const outcome = await this.savedPlaces.add(location, this.frame().component);
    return { request: this.userService.addLocation, outcome, market };
  }
}
