/*
 * Loads one appointment, lets the customer edit a copy of its values and sends only the
 * differences. `load` opens the record in `OpenAppointment`, which holds what the backend knows,
 * and fills `entered` from that record, a stored draft and the changes still wished for. The
 * locations and payment methods arrive on their own and are merged with what was typed in the
 * meantime. `onSubmit` compares `entered` with the record and saves; after that the page is left,
 * loaded again or kept open for another attempt. Answers to a `load` are dropped once a newer one
 * has begun or the page is gone.
 */
import { DatePipe } from '@angular/common';
import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  numberAttribute,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { disabled, form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { Router } from '@angular/router';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { ConstantsService } from '../../core/constants.service';
import { PARKING_TYPES } from '../../core/constants/places';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { PAYMENT_TYPE } from '../../core/constants/users';
import { isCancelled, isOver } from '../../core/jobs/job-request-state';
import { Visits } from '../../core/jobs/visits';
import { startOf, Visit } from '../../core/records/job';
import type { PaymentMethod } from '../../core/records/payment-method';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { withPatience } from '../../platform/patience';
import { changedAppointment } from '../../shared/errors/changed-appointment';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorState } from '../../shared/errors/error-state';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { stepBackOr } from '../../shared/links/step-back';
import { locationDetailsOf } from '../../shared/location/location-details';
import { accountFrame } from '../../shared/location/location-frame';
import { openNewLocationDialog } from '../../shared/location/new-location-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { openAddPaymentMethodDialog } from '../../shared/payment/add-payment-method-dialog';
import { defaultPaymentMethod, withNewCard } from '../../shared/payment/usable-payment-methods.service';
import { FullAddressPipe } from '../../shared/pipes/full-address.pipe';
import { PaymentAliasPipe } from '../../shared/pipes/payment-alias.pipe';
import { SchedulingWindowPipe } from '../../shared/pipes/scheduling-window.pipe';
import { ServiceFilterPipe } from '../../shared/pipes/service-filter.pipe';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';
import { ChosenSchedule, ServiceSchedulerComponent } from '../../shared/schedule/service-scheduler.component';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { AppointmentDrafts, EnteredDetails } from './appointment-drafts';
import { OpenAppointment } from './open-appointment';
import type { WantedChanges } from './wanted-changes';

const COMPONENT = 'ChangeAppointmentComponent';
const NO_TIME = 'Your time was not selected. Please try again.';

const nothingEntered: EnteredDetails = {
  locationId: null,
  type: '',
  notes: '',
  keyDetails: '',
  paymentMethodId: null,
  externalId: '',
  authorization: '',
};

/**
 * A field that is missing in `entered` was not changed by the customer. It then takes the value of
 * the appointment as it was loaded last, so somebody else's change to it is not undone.
 */
interface Wishes {
  readonly entered?: Partial<EnteredDetails>;
  readonly chosenTime?: number | undefined;
}

interface MissingList extends ErrorRecord {
  readonly load: () => Promise<void>;
}

/** Lets a customer change the time, the place and the payment of an appointment, or of a request for one. */
@Component({
  selector: 'app-change',
  imports: [
    DatePipe,
    ErrorsAfterSubmitDirective,
    ErrorComponent,
    IconComponent,
    FormField,
    FormRoot,
    FullAddressPipe,
    FullPageSpinnerComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    MatSuffix,
    SchedulingWindowPipe,
    ServiceFilterPipe,
    ServiceSchedulerComponent,
    TryAgainComponent,
    VehicleDisplayPipe,
    VidadiSpinnerComponent,
  ],
  templateUrl: './change-appointment.component.html',
  styleUrl: './change-appointment.component.scss',
})
export class ChangeAppointmentComponent {
  private readonly visits = inject(Visits);
  private readonly drafts = inject(AppointmentDrafts);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly paymentAlias = inject(PaymentAliasPipe);
  private readonly snackBar = inject(SnackBarService);
  private readonly modal = inject(VidadiModalService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Undefined while the template doesn't show the scheduler, so its callers use `?.`. For an
   * appointment that has a start, `onSubmit` then reports that no time is selected.
   */
  private readonly scheduler = viewChild(ServiceSchedulerComponent);

  /** The page's address contains one of these two ids. */
  readonly jobId = input(0, { transform: numberAttribute });
  /**
   * `numberAttribute` returns NaN for a value that is no number. `load` only tests for `> 0`, so
   * NaN counts as no id, just like the default 0.
   */
  readonly jobRequestId = input(0, { transform: numberAttribute });

  protected readonly user = this.userService.user;
  protected readonly appointment = new OpenAppointment(COMPONENT);
  /**
   * Follows the record and not the customer's choice. `wanted` compares the chosen time with it,
   * so a time that is already booked is not sent again.
   */
  protected readonly start = computed(() => {
    const visit = this.appointment.visit();
    return visit && startOf(visit);
  });
  /**
   * Replaces the record's own length with the one that `OpenAppointment` has found for the chosen
   * place. Before an appointment is open, `visit()` is null and spreading it adds nothing.
   */
  protected readonly scheduled = computed(() => {
    const { visit, bookingHours, serviceCodes } = this.appointment;
    return { ...visit(), bookingHours: bookingHours(), serviceCodes: serviceCodes() };
  });

  protected readonly paymentMethods = signal<readonly PaymentMethod[]>([]);
  /**
   * Also decides about saving: while this is false, `wanted` leaves the payment method out,
   * whatever `entered` contains.
   */
  protected readonly showPayment = computed(() => {
    const isFinanced = this.appointment.visit()?.paymentType === PAYMENT_TYPE.FINVARA;
    return this.constantsService.getAppConstants().paymentInTheBookingFlow && !isFinanced;
  });

  /**
   * The model of `updateJobForm`: typing in the form writes to this signal, and setting the signal
   * changes the form. Updates must therefore copy the fields that they don't mean to change.
   */
  private readonly entered = signal(nothingEntered);
  protected readonly chosenTime = signal<number | undefined>(undefined);
  /**
   * Undefined if the chosen id is not among the offered places, in which case `onSubmit` sends
   * nothing.
   */
  protected readonly location = computed(() =>
    this.appointment.locations().find(({ id }) => id === this.entered().locationId),
  );
  protected readonly updateJobForm = form(
    this.entered,
    (path) => {
      // The signal is read inside a function because `showLoading` is initialised further down in
      // the class and doesn't exist yet when this form is created.
      disabled(path, { when: () => this.showLoading() });
      // The organisation describes a shared location, and its members can't change that.
      const isShared = () => !!this.location()?.shared;
      // A disabled field is not validated, so the rules for notes and key details below don't
      // block the form at a shared location that has none.
      disabled(path.type, { when: isShared });
      disabled(path.notes, { when: isShared });
      disabled(path.keyDetails, { when: isShared });
      required(path.locationId);
      required(path.notes);
      required(path.keyDetails);
    },
    { submission: { action: () => this.onSubmit() } },
  );
  protected readonly showLoading = signal(false);
  /** True while the page loads the appointment, its length or the free times. Until then nothing can be saved. */
  protected readonly isSettling = computed(
    () => this.appointment.measuring() || this.appointment.refreshing() || !!this.scheduler()?.busy(),
  );

  protected readonly errors = new ErrorState();
  protected readonly isReady = signal(false);
  /** Lists that could not be loaded, and how to load them again. */
  protected readonly missing = signal<readonly MissingList[]>([]);
  /**
   * Tells the latest `load` from earlier ones: the function that `ask` returns is false as soon as
   * `ask` has been called again.
   */
  private readonly question = new LatestQuestion();
  /** The changes that the page shows once the appointment has loaded. */
  private wished: Wishes = {};

  protected readonly parkingTypes = PARKING_TYPES.map(({ name }) => name);
  protected readonly keyPlaceholder = accountFrame.keyPlaceholder;
  protected readonly icons = { appointment: faCalendarDays };
  protected readonly goBack = stepBackOr('/appointments');

  constructor() {
    describePage('Vidadi - Change Appointment');
    // Runs again when the customer edits something, and also when a save or a refresh replaces the
    // record. The draft is then stored under the record's new version, without which it would not
    // fit after a reload. While no appointment is open, nothing is stored.
    effect(() => {
      const visit = this.appointment.visit();
      const draft = { entered: this.entered(), chosenTime: this.chosenTime() };
      if (visit) this.drafts.store(visit, draft);
    });
    // There is a return address only if the customer is being led to the login page.
    this.destroyRef.onDestroy(() => this.drafts.leave(!!this.userService.redirectUrl));
    // Depends on the two ids alone. Without `untracked`, signals that `load` reads before its
    // first `await` would start it again whenever they change. The empty wishes keep changes meant
    // for one appointment from being applied to the next.
    effect(() => {
      this.jobId();
      this.jobRequestId();
      untracked(() => void this.load({}));
    });
  }

  /** Shows a location's details and asks how long the appointment takes there. Only the last choice counts. */
  protected chooseLocation(locationId: number): void {
    const location = this.appointment.locations().find(({ id }) => id === locationId);
    if (!location) return;
    // Replaces the type, notes and key details as a whole: what was typed for the former place
    // doesn't describe the new one.
    this.entered.update((entered) => ({ ...entered, locationId, ...locationDetailsOf(location) }));
    void this.appointment.calculateBookingHours(locationId);
  }

  protected async addLocation(): Promise<void> {
    this.track('new location');
    const location = await openNewLocationDialog(this.modal);
    if (!location?.id) return;
    this.userService.showLocation(location);
    // Must come before `chooseLocation`, which ignores an id that is not among the offered places.
    this.appointment.addLocation(location);
    this.chooseLocation(location.id);
  }

  protected async addPaymentMethod(): Promise<void> {
    this.track('add payment method');
    const card = await openAddPaymentMethodDialog(this.modal);
    if (!card) return;
    // The new card joins the list before its id is chosen. If the list from the backend is still
    // on its way, `loadPaymentMethods` later keeps both the card and this choice.
    this.paymentMethods.update((all) => this.paymentAlias.transform(withNewCard(all, card), true));
    this.entered.update((entered) => ({ ...entered, paymentMethodId: card.id ?? null }));
  }

  protected track(control: string): void {
    const eventType = this.eventTrackingService.custom(USER_EVENT_TYPE.CHANGE, control);
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', eventType);
  }

  protected async loadAgain(list: MissingList): Promise<void> {
    // Removes the message before the new attempt, because a second failure adds a new entry
    // through `report`. The attempt keeps the `isOpen` of the `load` it came from, so it has no
    // effect once another `load` has begun.
    this.missing.update((all) => all.filter((one) => one !== list));
    await list.load();
  }

  protected async load(wishes = this.wished): Promise<void> {
    // Remembered for a call without an argument, so trying again after a failed load still brings
    // back the customer's changes.
    this.wished = wishes;
    const [jobId, jobRequestId] = [this.jobId(), this.jobRequestId()];
    const isLatest = this.question.ask();
    const isOpen = () => isLatest() && !this.destroyRef.destroyed;
    // Sets the open record to null, so the draft effect stores nothing while the next appointment
    // loads, and drops an answer about the booking hours that is still on its way.
    this.appointment.close();
    this.errors.clearError();
    this.missing.set([]);
    this.isReady.set(false);
    // If both ids are given, the job's id is used.
    const id = jobId > 0 ? { jobId } : { jobRequestId };
    const isNamed = jobId > 0 || jobRequestId > 0;
    // The two empty results differ: `undefined`, which also stands for an address without a usable
    // id, leads back to `/appointments`, while `null` keeps the page open with an error.
    const visit = isNamed ? await this.visits.find(id, COMPONENT) : undefined;
    if (!isOpen()) return;
    // An old list or e-mail may lead here when there is nothing left to change.
    const isDeleted = !!visit && isCancelled(visit);
    if (isDeleted) this.snackBar.show(changedAppointment.deleted.message, 10);
    if (visit === undefined || isDeleted || (visit && isOver(visit)))
      return void this.router.navigate(['/appointments']);
    if (!visit) return this.errors.setError();

    // Emptied before `enter`, so that no card from an earlier load is proposed. The payment method
    // of the record is filled in by `loadPaymentMethods`.
    this.paymentMethods.set([]);
    this.appointment.open(visit, []);
    // No `await` may come between opening the record and reading the draft: the effect in the
    // constructor would run in between and overwrite the stored draft with the form's former
    // values.
    const draft = this.drafts.restore(visit);
    this.chosenTime.set(draft?.chosenTime ?? wishes.chosenTime);
    // Later values win: `enter` starts with the appointment's own values, then come those of the
    // draft, then the wishes. The draft is null if it belongs to another appointment or another
    // version of this one.
    this.enter({ ...draft, entered: { ...draft?.entered, ...wishes.entered } });
    // If these lists are late, the page opens without them: the customer may only want to change the time.
    await withPatience(Promise.all([this.loadLocations(isOpen), this.loadPaymentMethods(visit, isOpen)]));
    if (!isOpen()) return;
    this.isReady.set(true);
    // Read only now, because the draft or the wishes may have chosen another place than the booked
    // one. The known length doesn't apply there, and some records don't have one at all.
    const { locationId } = this.entered();
    if (locationId && (locationId !== visit.locationId || !visit.bookingHours))
      await this.appointment.calculateBookingHours(locationId);
  }

  /** Fills in what the appointment contains, and what the customer wants to change about it. */
  private enter({ entered }: Wishes): void {
    const visit = this.appointment.visit();
    if (visit) this.entered.set({ ...this.asBooked(visit), ...entered });
  }

  private asBooked(visit: Visit): EnteredDetails {
    // Finds nothing if the booked place is not offered; the form then has no location, which is a
    // required field.
    const location = this.appointment.locations().find(({ id }) => id === visit.locationId);
    return {
      locationId: location?.id ?? null,
      ...locationDetailsOf(location ?? {}),
      paymentMethodId: this.paidWith(visit),
      externalId: visit.externalId ?? '',
      authorization: visit.authorization ?? '',
    };
  }

  private paidWith({ paymentMethodId }: Visit): number | null {
    const methods = this.paymentMethods();
    // A master doesn't see the card of an employee. No card is chosen then, and the employee's card stays.
    const method = paymentMethodId
      ? methods.find(({ id }) => id === paymentMethodId)
      : defaultPaymentMethod(methods);
    return method?.id ?? null;
  }

  /** Returns what the customer has changed and not saved yet. */
  private wishes(visit: Visit): Wishes {
    // Compares with the open record, so this must be called before a save or a refresh replaces
    // it.
    return { entered: this.enteredSince(this.asBooked(visit)), chosenTime: this.chosenTime() };
  }

  private enteredSince(former: EnteredDetails): Partial<EnteredDetails> {
    // The values are strings, numbers or null, so `!==` is enough. If the notes were 'Left' and
    // are now 'Right' and nothing else differs, the result is `{ notes: 'Right' }`. An emptied
    // field counts as a change too.
    const changes = Object.entries(this.entered()).filter(
      ([name, value]) => value !== former[name as keyof EnteredDetails],
    );
    return Object.fromEntries(changes);
  }

  /** Loads the locations, and fills in the details of the chosen one where the customer has not changed them. */
  private async loadLocations(isOpen: () => boolean): Promise<void> {
    const reply = await answerOf(this.userService.getAllLocations(COMPONENT));
    if (!isOpen()) return;
    if (!reply)
      return this.report('There was a problem getting your locations', () => this.loadLocations(isOpen));
    if (!reply.locations?.length) this.errors.setError('There are no locations associated with this user');
    // Taken before `offer`, which may replace the chosen place with a fuller record. A field that
    // still equals the former description was not edited and takes the new one: 'Left' becomes
    // what the saved place says, but a typed 'Right' stays.
    const former = locationDetailsOf(this.location() ?? {});
    this.appointment.offer(reply.locations ?? []);
    const now = locationDetailsOf(this.location() ?? {});
    this.entered.update((entered) => ({
      ...entered,
      type: entered.type === former.type ? now.type : entered.type,
      notes: entered.notes === former.notes ? now.notes : entered.notes,
      keyDetails: entered.keyDetails === former.keyDetails ? now.keyDetails : entered.keyDetails,
    }));
  }

  private async loadPaymentMethods(visit: Visit, isOpen: () => boolean): Promise<void> {
    if (!this.constantsService.getAppConstants().paymentInTheBookingFlow) return;
    const reply = await answerOf(this.userService.getPaymentMethods(COMPONENT));
    if (!isOpen()) return;
    const again = () => this.loadPaymentMethods(visit, isOpen);
    if (!reply) return this.report('There was a problem getting your payment methods', again);
    if (!reply.paymentMethods?.length && visit.paymentType !== PAYMENT_TYPE.FINVARA)
      this.errors.setError('There are no payment methods associated with this user');
    const loaded = this.paymentAlias.transform(reply.paymentMethods, true);
    // A card that the customer has added in the meantime stays in the list.
    const added = this.paymentMethods().filter((card) => !loaded.some(({ id }) => id === card.id));
    this.paymentMethods.set([...added, ...loaded]);
    // Must follow the update of the list, which `paidWith` searches. A method that the customer or
    // a draft has already chosen goes first, and the proposed one only fills a gap.
    const paidWith = this.paidWith(visit);
    this.entered.update((entered) => ({
      ...entered,
      paymentMethodId: entered.paymentMethodId ?? paidWith,
    }));
  }

  private report(message: string, load: () => Promise<void>): void {
    this.missing.update((all) => [...all, { header: 'Uh oh!', message, load }]);
  }

  private async onSubmit(): Promise<void> {
    const visit = this.appointment.visit();
    if (!visit || !this.location() || this.isSettling()) return;
    const schedule = this.scheduler()?.selectDateAndTime();
    // Only an appointment that already has a start needs a time here. A request without one can be
    // saved without choosing a time.
    if (this.start() && !schedule) return this.errors.setError(NO_TIME);
    // Worked out before saving, since each successful request changes the record that the form is
    // compared with.
    const wishes = this.wishes(visit);
    const wanted = this.wanted(visit, wishes, schedule);
    if (!this.appointment.needsSaving(wanted)) return this.snackBar.show('No changes to apply.', 3);

    this.showLoading.set(true);
    this.errors.clearError();
    // Begins before the request, so that a session that ends during the save is noticed. Its
    // result is checked only after success has been handled: a completed save is still confirmed
    // if the customer has left the page.
    const stillOpen = this.authService.watchSession();
    const outcome = await this.appointment.save(wanted);
    this.showLoading.set(false);
    if (outcome.is === 'done') return this.leave(outcome.answer);
    if (this.destroyRef.destroyed || !stillOpen()) return;
    if (outcome.is === 'outdated') {
      // Loads the present version and puts the customer's changes on top. The error is set
      // afterwards because `load` clears the errors when it begins.
      await this.load(wishes);
      const { deleted, changed } = changedAppointment;
      return this.errors.setError((outcome.now === 'deleted' ? deleted : changed).message);
    }
    this.errors.setError(outcome.message);
    // Some changes may have been saved. The backend accepts further ones only for the present version.
    const sent = this.entered();
    const isAnswered = await this.appointment.refresh();
    // If the backend hasn't answered, the free times are not loaded, so that the customer doesn't have to wait for them
    // before the next attempt.
    if (!isAnswered || this.destroyRef.destroyed) return;
    // The customer may have gone on typing.
    this.enter({ entered: { ...wishes.entered, ...this.enteredSince(sent) } });
    // Compares with the record from before the save, leaving out the time and place that this save
    // has itself changed.
    if (this.appointment.isChangedSince(visit, wanted))
      this.errors.setError(changedAppointment.changed.message);
    // The chosen time may be the reason for the failure.
    void this.scheduler()?.updateAvailability();
  }

  /** Leaves the page, unless something could not be saved. */
  private leave(problem: ErrorRecord | null): void {
    // The save went through except for a time that could not be sent, so the page stays open for
    // another attempt.
    if (problem) return this.errors.setError(problem.message, problem.header);
    this.snackBar.show('Appointment successfully updated!', 3);
    if (!this.destroyRef.destroyed) this.goBack();
  }

  /** Returns only what the customer has changed here: others may have changed the rest since the page was loaded. */
  private wanted(visit: Visit, { entered = {} }: Wishes, schedule?: ChosenSchedule | null): WantedChanges {
    // `entered` holds only changed fields, so `undefined` means unchanged here. That is why the
    // last two are compared with `undefined` below: an emptied field has to be sent as well.
    const { locationId, paymentMethodId = null, externalId, authorization, ...details } = entered;
    // An appointment without a payment method gets the one that the page proposes.
    const payment = visit.paymentMethodId ? paymentMethodId : this.entered().paymentMethodId;
    // Without a new place, a description that the last save could not store for later appointments
    // is sent again, with newer edits on top. With a new place, the old description no longer
    // matters. Spreading a false, null or undefined condition adds no field, so the result
    // contains only what is to be saved.
    return {
      details: locationId ? details : { ...this.appointment.unsavedDetails(), ...details },
      ...(locationId && { location: this.location() }),
      ...(schedule && schedule.startTime !== this.start() && { schedule }),
      ...(this.showPayment() && payment && { paymentMethodId: payment }),
      ...(externalId !== undefined && { externalId }),
      ...(authorization !== undefined && { authorization }),
    };
  }
}
