import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { ConstantsService } from '../../core/constants.service';
import { isReadyToSchedule } from '../../core/jobs/job-request-state';
import type { SeenPrice } from '../../core/jobs/visits';
import { JobRequest, placedAt } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import { withRecord } from '../../core/utilities/records';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import type { NewLocationOutcome } from '../../shared/location/new-location.component';
import { dialogHolder } from '../../shared/modal/hold-dialog';
import { VidadiModalDualButtonFooterComponent } from '../../shared/modal/vidadi-modal-dual-button-footer.component';
import { AddPaymentMethodComponent } from '../../shared/payment/add-payment-method.component';
import { PaymentMethodSelectorComponent } from '../../shared/payment/payment-method-selector.component';
import { PreauthNoteComponent } from '../../shared/payment/preauth-note.component';
import {
  defaultPaymentMethod,
  UsablePaymentMethodsService,
  withNewCard,
} from '../../shared/payment/usable-payment-methods.service';
import { ChosenSchedule, ServiceSchedulerComponent } from '../../shared/schedule/service-scheduler.component';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';
import { arrivalWindow } from '../arrival-window';
import { BOOKER_STEPS, BookerStep, BookerTopic, bookerTopics } from './booker-steps';
import { ConfirmAndBookComponent } from './confirm-and-book.component';
import { NewLocationSharedComponent } from './new-location-shared.component';
import { QuoteBookingService, QuoteRefusal } from '../quote-booking.service';
import { QuoteChoice, QuoteChoices } from '../quote-choices';
import { SavedLocationComponent } from './saved-location.component';

const COMPONENT = 'location - confirm and book';

/** What has become of a quote while its dialog was open. */
export type QuoteChange = 'gone' | 'changed' | null;

const NO_LOCATIONS: ErrorRecord = {
  header: 'Oops!',
  message: 'Error fetching locations, please try again.',
};

const failure = (message: string): ErrorRecord => ({ header: 'Uh oh!', message });

/**
 * Turns a priced request into an appointment. The open topic and what the customer has saved decide which step is
 * shown. All choices stay in this component until the appointment is booked.
 */
@Component({
  selector: 'app-booker',
  imports: [
    AddPaymentMethodComponent,
    ConfirmAndBookComponent,
    ErrorComponent,
    FullPageSpinnerComponent,
    NewLocationSharedComponent,
    PaymentMethodSelectorComponent,
    PreauthNoteComponent,
    SavedLocationComponent,
    ServiceSchedulerComponent,
    TryAgainComponent,
    VidadiModalDualButtonFooterComponent,
    VidadiSubheaderComponent,
    WaitingTextComponent,
  ],
  templateUrl: './booker.component.html',
  styleUrl: './booker.component.scss',
  host: { tabindex: '-1' },
})
export class BookerComponent {
  private readonly userService = inject(UserService);
  private readonly constantsService = inject(ConstantsService);
  private readonly usablePaymentMethods = inject(UsablePaymentMethodsService);
  private readonly quoteBooking = inject(QuoteBookingService);
  private readonly choices = inject(QuoteChoices);
  private readonly holdDialog = dialogHolder();
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly savedLocation = viewChild(SavedLocationComponent);
  private readonly newLocation = viewChild(NewLocationSharedComponent);
  private readonly scheduler = viewChild(ServiceSchedulerComponent);
  private readonly savedCards = viewChild(PaymentMethodSelectorComponent);

  readonly jobRequest = input.required<JobRequest>();
  /** The price that the page shows, if it is not the one in the record. */
  readonly price = input<SeenPrice>();
  /** The customer went back from the first step. */
  readonly closeEvent = output();
  readonly addJobRequestSuccess = output();

  /** The request and its price as the customer has seen them last. */
  protected readonly quote = linkedSignal(() => this.jobRequest());
  private readonly shownPrice = linkedSignal(() => this.price());

  // What the customer has saved.
  protected readonly locations = signal(this.userService.getCurrentUserData().locations ?? []);
  protected readonly paymentMethods = signal<readonly PaymentMethod[]>([]);
  private readonly knowsCards = signal(false);

  // The customer's choices, including those from before the dialog was closed.
  protected readonly choice = computed(() => this.choices.of(this.quote().id));
  protected readonly selectedLocation = computed<Location>(
    () => this.locations().find(({ id }) => id && id === this.choice().locationId) ?? {},
  );
  protected readonly selectedPaymentMethod = computed(
    () =>
      this.paymentMethods().find(({ id }) => id === this.choice().paymentMethodId) ??
      defaultPaymentMethod(this.paymentMethods()),
  );
  private readonly chosen = computed(() => ({
    ...this.choice().schedule,
    ...placedAt(this.selectedLocation()),
    ...(this.showPaymentStep() && { paymentMethodId: this.selectedPaymentMethod()?.id }),
  }));
  /** The request with all choices, as it will be booked. */
  protected readonly booking = computed(() => ({ ...this.quote(), ...this.chosen() }));
  protected readonly arrivalWindow = computed(() => arrivalWindow(this.quote(), this.selectedLocation()));
  /** The request for the scheduler, with its services: the free times depend on them. */
  protected readonly visit = computed(() => ({
    ...this.quote(),
    serviceCodes: this.quote().services?.flatMap(({ serviceCode }) => serviceCode ?? []),
  }));

  protected readonly showPaymentStep = computed(
    () => this.constantsService.getAppConstants().paymentInTheBookingFlow,
  );
  private readonly topics = computed(() => bookerTopics(this.showPaymentStep()));
  private readonly topic = signal<BookerTopic>('location');
  /** The customer wants to add a new place or card instead of choosing a saved one. */
  private readonly addsNew = signal(false);
  /** A new place that the customer has begun to enter, before going back. */
  protected readonly begunLocation = signal<Location | null>(null);
  protected readonly step = computed<BookerStep>(() => {
    const topic = this.topic();
    if (topic === 'location' && (this.addsNew() || !this.locations().length)) return 'newLocation';
    const hasNoCard = this.knowsCards() && !this.paymentMethods().length;
    if (topic === 'payment' && (this.addsNew() || hasNoCard)) return 'newPayment';
    return topic;
  });
  readonly heading = computed(() => BOOKER_STEPS[this.step()]);

  /** The free times or the saved cards are still being loaded. */
  protected readonly awaitsChoices = () => !!(this.scheduler() ?? this.savedCards())?.busy();

  protected readonly isLoaded = signal(false);
  protected readonly busy = signal(true);
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly lacksLocations = computed(() => this.error() === NO_LOCATIONS);
  private completing = false;
  private latestChange = Promise.resolve<QuoteChange>(null);

  constructor() {
    void this.load();
    // Each step gets the focus, and so does an error.
    afterRenderEffect(() => {
      this.step();
      this.element.focus({ preventScroll: true });
    });
    afterRenderEffect(() => {
      this.step();
      this.error();
      if (this.busy()) return;
      if (!this.element.contains(document.activeElement)) this.element.focus({ preventScroll: true });
      this.element.scrollIntoView();
    });
  }

  /** Returns what has become of the quote. The dialog may be closed before the answer arrives. */
  change(): Promise<QuoteChange> {
    return this.latestChange;
  }

  /** Does what the main button of the open step asks for. */
  protected async next(): Promise<void> {
    if (this.completing) return;
    this.completing = true;
    this.error.set(null);
    switch (this.step()) {
      case 'location':
        this.locationSelected(await this.savedLocation()?.complete());
        break;
      case 'newLocation':
        this.locationSelected(await this.newLocation()?.complete());
        break;
      case 'schedule':
        this.scheduleSelected(this.scheduler()?.selectDateAndTime());
        break;
      case 'payment':
        this.paymentSelected();
        break;
      case 'confirm':
        this.latestChange = this.updateJobRequest(await this.latestChange);
        await this.latestChange;
        break;
    }
    this.completing = false;
  }

  protected back(): void {
    this.error.set(null);
    const newLocation = this.newLocation();
    if (newLocation) this.begunLocation.set(newLocation.change());
    const isChoiceLeft =
      this.step() === 'newLocation' ? this.locations().length : this.paymentMethods().length;
    if (this.addsNew() && isChoiceLeft) return this.addsNew.set(false);
    const former = this.topics()[this.topics().indexOf(this.topic()) - 1];
    if (former) this.open(former);
    else this.closeEvent.emit();
  }

  protected addNew(): void {
    this.error.set(null);
    const described = this.savedLocation()?.location();
    if (described?.id) {
      this.choose({ locationId: described.id });
      this.locations.update((all) => withRecord(all, described));
    }
    this.addsNew.set(true);
  }

  protected paymentSelected(): void {
    if (this.selectedPaymentMethod()?.id) this.openNext();
    else this.error.set(failure('Your payment method was not selected. Please try again.'));
  }

  protected cardAdded(card: PaymentMethod | null | undefined): void {
    if (!card) return;
    this.paymentMethods.update((all) => this.usablePaymentMethods.among(withNewCard(all, card)));
    this.choose({ paymentMethodId: card.id });
  }

  protected choose(choice: QuoteChoice): void {
    this.choices.store(this.quote().id, choice);
  }

  protected async load(): Promise<void> {
    this.isLoaded.set(false);
    this.busy.set(true);
    this.error.set(null);
    const places = replyOf(this.userService.getAllLocations(COMPONENT));
    const [saved, cards] = await Promise.all([
      // If the saved places are late, the dialog uses those of the user's record.
      this.locations().length ? withPatience(places) : places,
      // If the payment methods are late, the payment step loads them.
      withPatience(answerOf(this.userService.getPaymentMethods(COMPONENT))),
    ]);
    if (this.destroyRef.destroyed) return;
    if (saved?.responseCode === RESPONSE_CODE.SUCCESS) this.locations.set(saved.locations ?? []);
    else if (saved) this.error.set(NO_LOCATIONS);
    this.paymentMethods.set(this.usablePaymentMethods.among(cards?.paymentMethods ?? []));
    this.knowsCards.set(!!cards);
    this.busy.set(false);
    this.isLoaded.set(true);
  }

  private locationSelected(outcome: NewLocationOutcome | null | undefined): void {
    if (!outcome) return;
    const { location, error } = outcome;
    if (error) return this.error.set(error);
    if (!location.id) return this.error.set(failure('Your location was not selected. Please try again.'));
    this.begunLocation.set(null);
    this.choose({ locationId: location.id });
    this.locations.update((all) => withRecord(all, location));
    this.userService.showLocation(location);
    this.openNext();
  }

  private scheduleSelected(schedule: ChosenSchedule | null | undefined): void {
    if (!schedule) return this.error.set(failure('Your time was not selected. Please try again.'));
    this.choose({ schedule });
    this.openNext();
  }

  private openNext(): void {
    this.error.set(null);
    this.open(this.topics()[this.topics().indexOf(this.topic()) + 1]);
  }

  private open(topic: BookerTopic): void {
    this.addsNew.set(false);
    this.topic.set(topic);
  }

  private async updateJobRequest(former: QuoteChange): Promise<QuoteChange> {
    this.busy.set(true);
    const details = { price: this.shownPrice() };
    const refusal = await this.holdDialog(() => this.quoteBooking.book(this.quote(), this.chosen(), details));
    this.busy.set(false);
    if (refusal?.step) this.open(refusal.step);
    this.error.set(refusal?.inBooker ?? refusal);
    if (!refusal && !this.destroyRef.destroyed) this.addJobRequestSuccess.emit();
    if (!refusal || refusal.isGone) return 'gone';
    if (refusal.present) this.show(refusal.present);
    return refusal.present ? 'changed' : former;
  }

  /** Shows a quote that has changed, so that the customer can decide again. */
  private show({ quote, price }: NonNullable<QuoteRefusal['present']>): void {
    // Staff may have taken it back, to price it anew.
    if (!isReadyToSchedule(quote)) return;
    const shown = this.shownPrice();
    // The price is for the services that are shown here.
    if (shown && price) {
      this.shownPrice.set({ ...shown, quote: price });
      this.quote.update(({ services }) => ({ ...quote, services, total: price.total, tax: price.tax }));
    } else {
      this.quote.set(quote);
    }
  }
}
