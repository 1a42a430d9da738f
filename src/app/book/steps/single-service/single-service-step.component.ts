/*
 * Finds the landing page's product in the catalog for the cart's vehicle and turns it into a
 * choice, which decides what the template shows: a diagnostic notice, a service shell or the
 * general picker. The shell's panel holds the customer's answers; whether the step is ready, its
 * link and its way back are all derived from that panel. Saving or completing the step moves the
 * answers from the panel into the cart through ServiceSelection. Answers that the cart doesn't
 * hold yet are offered as the pick for 'services', and a step created later starts from them.
 */
import { Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ConstantsService } from '../../../core/constants.service';
import type { ServiceItem } from '../../../core/records/service-item';
import type { Vehicle } from '../../../core/records/vehicle';
import { UserService } from '../../../core/user/user.service';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import { VidadiMessageComponent } from '../../../shared/messages/vidadi-message.component';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { BookingFlowCatalogService } from '../../catalog/booking-flow-catalog.service';
import { servicesOf } from '../../catalog/chosen-entries';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepError, StepOutcome } from '../booking-step';
import { copyIntoPick } from '../form-pick';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { ChosenTime } from '../schedule/chosen-time';
import { ServicePickerComponent } from '../services/service-picker/service-picker.component';
import { linkOf } from '../services/service-panel';
import { ServiceSelection } from '../services/service-selection';
import { ServiceShellComponent } from '../services/service-shell/service-shell.component';

/**
 * Returned by saveChange when nothing could be put into the cart, so that the customer learns why
 * the change wasn't saved.
 */
const unanswered: StepError = {
  header: 'Oops!',
  message: 'Please answer all questions about the service first.',
};

/**
 * The step that asks about the one service of a landing page. If the page names none, the step offers the whole
 * catalog.
 */
@Component({
  selector: 'app-single-service',
  imports: [
    ErrorComponent,
    MatButton,
    ServicePickerComponent,
    ServiceShellComponent,
    TryAgainComponent,
    VidadiMessageComponent,
    VidadiSpinnerComponent,
  ],
  template: `
    @if (serviceMessage) {
      <app-vidadi-message [message]="serviceMessage" />
    }
    @if (catalog.isLoading()) {
      <app-vidadi-spinner diameter="53" />
    } @else if (catalog.error()) {
      <app-error
        [error]="{
          header: 'Oops!',
          message: 'We had a problem retrieving our services catalog. Please try again.',
        }"
      >
        <app-try-again (pressed)="catalog.reload()" />
      </app-error>
    } @else if (choice(); as choice) {
      @if (isDiagnostic()) {
        <div class="notice">
          <p>
            <strong>{{ choice.entry.name }}</strong>
          </p>
          <p>{{ choice.entry.service?.description }}</p>
          <button matButton="filled" type="button" (click)="begin()">Begin</button>
        </div>
      } @else {
        <app-service-shell [choice]="choice" />
        @if (link(); as link) {
          <a matButton="filled" class="accent" rel="noopener" [attr.target]="link.target" [href]="link.href">
            {{ link.caption }}
          </a>
        }
      }
      <div role="status">
        @if (asksForQuote()) {
          <app-vidadi-message
            message="An instant quote is not available for that selection of services. Please continue to get a custom quote."
          />
        }
      </div>
    } @else {
      <app-service-picker />
    }
  `,
  providers: [ServiceSelection],
  host: { class: 'stack' },
})
export class SingleServiceStepComponent extends BookingStep {
  private readonly catalogService = inject(BookingFlowCatalogService);
  private readonly constantsService = inject(ConstantsService);
  private readonly userService = inject(UserService);
  private readonly selection = inject(ServiceSelection);
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly chosenTime = inject(ChosenTime);
  private readonly answers = inject(BookingAnswers);
  /**
   * Set only while the template shows the picker, so its presence also tells the methods below
   * that there is no single service to ask about.
   */
  private readonly picker = viewChild(ServicePickerComponent);
  private readonly shell = viewChild(ServiceShellComponent);

  /**
   * Read once when the step is created, so a later change of the landing page doesn't alter the
   * message.
   */
  protected readonly serviceMessage = this.answers.landingPage()?.serviceMessage;

  protected readonly catalog = resource({
    // Another vehicle id loads the catalog again. A missing id becomes 0, because a resource whose
    // params are undefined stays idle and wouldn't run its loader.
    params: () => this.cart.jobRequest().vehicle.id ?? 0,
    loader: async () => {
      // Without a product there is nothing to look for. The empty list leaves the choice
      // undefined, and the template falls through to the picker without a request.
      if (!this.answers.singleProductId()) return [];
      const { vehicle } = this.cart.jobRequest();
      const catalog = await this.catalogService.getCatalog(this.catalogService.getCatalogParams(vehicle));
      // Throwing puts the resource into its error state, so the template offers to try again
      // instead of showing the picker.
      if (!catalog) throw new Error('There is no catalog.');
      return catalog;
    },
  });
  /**
   * Reading the value of a resource that has failed throws, hence the check with hasValue first.
   */
  private readonly entries = computed(() => (this.catalog.hasValue() ? this.catalog.value() : []));
  private readonly entry = computed(() => {
    // The first test keeps an entry without a product id from matching a page without one, as
    // undefined equals undefined.
    const isWanted = ({ productId }: { readonly productId?: number }) =>
      !!productId && productId === this.answers.singleProductId();
    // If only an option matches, the entry that contains it is returned. For product 12 inside the
    // options of entry 10, the result is entry 10, and the choice passes 12 on as the selected
    // product.
    return this.entries().find((one) => isWanted(one) || one.options?.some(isWanted));
  });
  protected readonly isDiagnostic = computed(() => {
    const { DIAGNOSTIC } = this.constantsService.getProductIdValue();
    // An unset DIAGNOSTIC constant must not match a missing entry, since both sides would then be
    // undefined.
    return !!DIAGNOSTIC && this.entry()?.productId === DIAGNOSTIC;
  });
  /** The answers that the customer has given here before, if the cart doesn't hold them. */
  private readonly former = signal(this.answers.picked('services')());
  protected readonly choice = computed(() => {
    const entry = this.entry();
    const { vehicle, services } = this.cart.jobRequest();
    const booked = entry ? servicesOf(entry, services)[0] : undefined;
    const former = this.former();
    // Earlier answers win over the booked service, but only if they name a service. The empty
    // object that change() can return has no service code, so the booked one is used then.
    const chosen = former?.serviceCode ? former : booked;
    // The page's product is preselected only when there is neither a former answer nor a booked
    // service to restore.
    const selectedProductId = chosen ? undefined : (this.answers.singleProductId() ?? undefined);
    const { describeVehicle } = this.selection;
    return entry && { entry, chosen, selectedProductId, vehicle, describeVehicle };
  });

  /**
   * Undefined while the picker, the diagnostic notice, the spinner or the error is shown, so the
   * users of this signal have to cope without a panel.
   */
  private readonly panel = computed(() => this.shell()?.panel());
  protected readonly link = computed(() => linkOf(this.panel()));
  constructor() {
    super();
    copyIntoPick('services', () => this.change());
  }

  override readonly describesService = computed(() => this.panel()?.action() === 'select');
  /**
   * The picker and the diagnostic notice don't hold the customer up here. Otherwise a panel must
   * exist, its action must be 'select' and its questions must be answered, so the step isn't ready
   * while the catalog loads.
   */
  override readonly ready = computed(() => {
    if (this.picker() || this.isDiagnostic()) return true;
    return this.describesService() && !!this.panel()?.ready();
  });
  /** Whether the main button now asks for a quote. The button's text then says so, too. */
  protected readonly asksForQuote = computed(() => this.cart.isCustomQuote() && this.flow.isLastStep());

  override async saveChange(): Promise<StepOutcome> {
    // The time is verified only after the service is in the cart, because the choice has to be
    // stored first.
    return (await this.choose()) ? this.chosenTime.verify() : unanswered;
  }

  async complete(): Promise<StepOutcome> {
    if (this.picker()) return this.selection.complete();
    // Remembered before choose(), which can change the cart and thereby the answer. Say the last
    // step's button reads "Next" and the chosen service turns the cart into a custom quote: this
    // is false, asksForQuote() becomes true, and the step stays open. The next press finds it true
    // and completes.
    const didAskForQuote = this.asksForQuote();
    if (!(await this.choose())) return false;
    // If the button said "Next", the customer has not agreed to ask for a quote.
    return didAskForQuote || !this.asksForQuote() ? this.selection.complete() : false;
  }

  override back(): boolean {
    // False without a panel, which tells the caller that nothing was undone inside this step.
    return !!this.panel()?.back();
  }

  /** Returns what the customer has said about the service, if the cart doesn't hold it. */
  private change(): ServiceItem | null {
    const panel = this.panel();
    // Without a selectable service on screen there are no new answers, so the former ones are kept
    // rather than wiped.
    if (panel?.action() !== 'select') return this.former();
    const answered = panel.finished();
    const { vehicle, services } = this.cart.jobRequest();
    const [booked] = servicesOf(panel.choice().entry, services);
    // Nothing of this entry is checked in the cart, so the answers exist only here and are
    // returned as they are.
    if (!booked?.checked) return answered;
    // Missing notes count as empty ones. The details about the vehicle are compared too, since
    // they are stored apart from the service.
    const isBooked =
      answered?.serviceCode === booked.serviceCode &&
      (answered?.notes ?? '') === (booked.notes ?? '') &&
      says(vehicle, panel.aboutVehicle());
    // Null means that the cart already holds everything. The empty object differs from it: the
    // booked service has been changed, but the new answers aren't complete.
    return isBooked ? null : (answered ?? {});
  }

  /** Starts the diagnosis, and completes the step once the customer has answered the questions. */
  protected async begin(): Promise<void> {
    // If the diagnosis has led to a custom quote on the last step, the customer stays here to see
    // the message and confirm with the main button.
    if ((await this.diagnose()) && !this.asksForQuote()) await this.flow.completeStep();
  }

  /** Returns whether the service is in the cart. */
  private async choose(): Promise<boolean> {
    // Services already checked in the cart count as the result of a diagnosis, so completing the
    // step after begin() doesn't start a second one.
    if (this.isDiagnostic()) return this.cart.checkedServices().length > 0 || this.diagnose();
    const entry = this.entry();
    const service = this.panel()?.complete();
    if (!entry || !service) return false;
    // The cart takes over from here. Former answers left in place would keep winning over the
    // booked service in choice().
    this.former.set(null);
    await this.selection.addToCart(service, servicesOf(entry, this.cart.jobRequest().services));
    return true;
  }

  /** Starts the diagnosis. Whatever it suggests, the page's own service is booked: the customer came for its price. */
  private async diagnose(): Promise<boolean> {
    const entry = this.entry();
    const { id: userId, market, zip, fleet } = this.userService.user();
    const { vehicle } = this.cart.jobRequest();
    const context = { userId, vehicle, market, zip, fleet };
    // Without an entry the result is false and no diagnosis starts. The entry is also the only one
    // in the list that is passed along.
    return !!entry && this.selection.diagnose(entry, [entry], { context, showPhotoButton: true });
  }
}

/** Whether the vehicle's record has all of these details. */
const says = (vehicle: Vehicle, details: Vehicle): boolean =>
  JSON.stringify({ ...vehicle, ...details }) === JSON.stringify(vehicle);
