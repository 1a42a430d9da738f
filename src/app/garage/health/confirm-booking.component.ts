import { DatePipe } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { placedAt } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import type { Quote } from '../../core/records/quote';
import { answerOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { arrivalWindow } from '../../quotes/arrival-window';
import { QuoteBookingService, QuoteRefusal } from '../../quotes/quote-booking.service';
import { QuoteChoice, QuoteChoices } from '../../quotes/quote-choices';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiModalDualButtonFooterComponent } from '../../shared/modal/vidadi-modal-dual-button-footer.component';
import {
  defaultPaymentMethod,
  UsablePaymentMethodsService,
} from '../../shared/payment/usable-payment-methods.service';
import { SchedulingWindowPipe } from '../../shared/pipes/scheduling-window.pipe';
import { VehicleFactsPipe } from '../../shared/pipes/vehicle-facts.pipe';
import { DisplayPriceComponent } from '../../shared/price/display-price.component';
import { ServiceSchedulerComponent } from '../../shared/schedule/service-scheduler.component';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { TickedServicesComponent } from '../../shared/widgets/ticked-services.component';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';
import { OfferedWork, selectedServices } from './offered-work';

const COMPONENT = 'confirm-booking';

const noTime: ErrorRecord = {
  header: 'Uh oh!',
  message: 'Your time was not selected. Please try again.',
};

/** Lets the customer book the selected services: first they choose a time, then they check everything once more. */
@Component({
  selector: 'app-confirm-booking',
  imports: [
    DatePipe,
    DisplayPriceComponent,
    ErrorComponent,
    FullPageSpinnerComponent,
    SchedulingWindowPipe,
    ServiceSchedulerComponent,
    TickedServicesComponent,
    VehicleFactsPipe,
    VidadiModalDualButtonFooterComponent,
    VidadiSubheaderComponent,
    WaitingTextComponent,
  ],
  templateUrl: './confirm-booking.component.html',
  styles: `
    .price {
      font: var(--mat-sys-display-small);
    }
  `,
  host: { class: 'card in-order', tabindex: '-1' },
})
export class ConfirmBookingComponent {
  private readonly userService = inject(UserService);
  private readonly usablePaymentMethods = inject(UsablePaymentMethodsService);
  private readonly quoteBooking = inject(QuoteBookingService);
  private readonly choices = inject(QuoteChoices);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly serviceScheduler = viewChild(ServiceSchedulerComponent);

  readonly jobRequest = input.required<OfferedWork>();
  readonly quote = input.required<Quote | null>();
  readonly selectedLocation = input.required<Location>();
  /** The customer went back from the first step. */
  readonly closeEvent = output();
  /** The work or its price is not as it is shown here. */
  readonly changed = output();
  /** The work has been booked or deleted elsewhere. The host shows the reason, since there is nothing left to book. */
  readonly gone = output<QuoteRefusal>();

  /** What the customer has chosen. It stays when the customer goes back. */
  protected readonly choice = computed(() => this.choices.of(this.jobRequest().id));
  protected readonly showServiceScheduler = signal(true);
  protected readonly selectedPaymentMethod = signal<PaymentMethod | undefined>(undefined);
  /** The free times are still being loaded. */
  protected readonly awaitsTimes = () => !!this.serviceScheduler()?.busy();
  protected readonly busy = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  private readonly chosen = computed(() => ({
    ...this.choice().schedule,
    // The quote may have a place of its own, with other notes. Without a saved place, that one counts.
    ...(this.selectedLocation().id && placedAt(this.selectedLocation())),
    services: selectedServices(this.jobRequest()),
    // The shown card pays, also if the quote has none or if its card has been removed.
    ...(this.selectedPaymentMethod() && { paymentMethodId: this.selectedPaymentMethod()?.id }),
  }));
  /** The request as it will be booked. */
  protected readonly booking = computed(() => ({ ...this.jobRequest(), ...this.chosen() }));
  protected readonly arrivalWindow = computed(() =>
    arrivalWindow(this.jobRequest(), this.selectedLocation()),
  );
  protected readonly vehicle = computed(() => {
    const { vehicleLabel, vehicleYear, vehicleMake, vehicleModel, vehicleTrim } = this.jobRequest();
    return [vehicleLabel, vehicleYear, vehicleMake, vehicleModel, vehicleTrim].filter(isNotEmpty).join(' - ');
  });
  protected readonly place = computed(() => {
    const { address, city, state } = this.selectedLocation();
    return [[address, city].filter(isNotEmpty).join(' '), state].filter(isNotEmpty).join(', ');
  });

  constructor() {
    // A new step and an error both bring the top of the card into view, and give it the focus.
    afterRenderEffect(() => {
      this.showServiceScheduler();
      this.error();
      if (this.busy()) return;
      this.element.focus({ preventScroll: true });
      this.element.scrollIntoView();
    });
  }

  protected back(): void {
    this.error.set(null);
    if (this.showServiceScheduler()) this.closeEvent.emit();
    else this.showServiceScheduler.set(true);
  }

  protected next(): void {
    if (this.showServiceScheduler()) this.selectDateAndTime();
    else void this.bookAppointment();
  }

  protected choose(choice: QuoteChoice): void {
    this.choices.store(this.jobRequest().id, choice);
  }

  private selectDateAndTime(): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.SELECT_DAY_AND_TIME);
    const schedule = this.serviceScheduler()?.selectDateAndTime();
    // The copy brings the same error into view again.
    if (!schedule) return this.error.set({ ...noTime });
    this.error.set(null);
    this.choose({ schedule });
    this.showServiceScheduler.set(false);
    void this.getPaymentMethods();
  }

  private async getPaymentMethods(): Promise<void> {
    const reply = await answerOf(this.userService.getPaymentMethods(COMPONENT));
    if (!reply?.paymentMethods?.length) return;
    const methods = this.usablePaymentMethods.among(reply.paymentMethods);
    const { paymentMethodId, userId } = this.jobRequest();
    const own = methods.find(({ id }) => id === paymentMethodId);
    // A master doesn't see the card of an employee, which pays for the employee's vehicle.
    const isEmployees = !!paymentMethodId && !!userId && userId !== this.userService.user().id;
    this.selectedPaymentMethod.set(own ?? (isEmployees ? undefined : defaultPaymentMethod(methods)));
  }

  private async bookAppointment(): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    this.error.set(null);
    const { id: jobRequestId, services, serviceIds } = this.jobRequest();
    const quote = this.quote();
    const refusal = await this.quoteBooking.book(this.jobRequest(), this.chosen(), {
      ...(quote && { price: { of: { jobRequestId, serviceIds }, quote } }),
      sale: { ...quote, services },
      component: COMPONENT,
    });
    this.busy.set(false);
    if (refusal?.isGone) return this.gone.emit(refusal);
    this.error.set(refusal);
    if (refusal?.present) this.changed.emit();
    if (!refusal && !this.destroyRef.destroyed) await this.router.navigateByUrl('/appointments');
  }
}
