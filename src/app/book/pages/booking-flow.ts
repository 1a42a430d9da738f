import {
  afterNextRender,
  ApplicationRef,
  computed,
  DestroyRef,
  effect,
  inject,
  Injectable,
  Injector,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { SHOW_ADD_ONS } from '../../core/constants/services';
import { AuthService } from '../../core/session/auth.service';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { UserService } from '../../core/user/user.service';
import { consoleLog } from '../../platform/log';
import { isOutOfArea } from '../../core/utilities/markets';
import { renewOutdatedClient } from '../../core/utilities/missing-code';
import type { Breadcrumb } from '../../shared/breadcrumb-bar/breadcrumb';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { formerPage } from '../../shared/links/step-back';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { MileageUpdateService } from '../../shared/vehicle/mileage-update.service';
import type { WaitingType } from '../../shared/waiting-text/waiting-text.component';
import { JobRequestService } from '../cart/job-request.service';
import { AgreedPrice } from '../checkout/agreed-price';
import { Checkout } from '../checkout/checkout';
import { BookingStep, genericError, StepError } from '../steps/booking-step';
import { BookingAnswers } from '../stored/booking-answers';
import { bookingStepToOpen, FlowStep, flowSteps, isReachable, nextStep } from '../steps/flow-steps';
import type { StepName } from '../steps/step-names';
import { stepTable } from '../steps/step-table';
import { BookingHistory } from './booking-history';
import { bringIntoView, focusStep } from './step-in-view';

/** How long somebody needs to see that the main button means something else now, in milliseconds. */
const TIME_TO_NOTICE = 1_000;

/**
 * Leads the customer through the steps of one booking page. The steps depend on the cart, the visitor and the page's
 * address. `BookingHistory` says which one is wanted, and it opens if the cart allows it.
 */
@Injectable()
export class BookingFlow {
  private readonly router = inject(Router);
  private readonly history = inject(BookingHistory);
  private readonly checkout = inject(Checkout);
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly campaignEventsService = inject(CampaignEventsService);
  private readonly agreedPrice = inject(AgreedPrice);
  private readonly mileageUpdate = inject(MileageUpdateService);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly application = inject(ApplicationRef);

  private readonly user = inject(UserService).user;
  readonly signedIn = toSignal(inject(AuthService).loggedInObservable(), { requireSync: true });
  private readonly names = (
    (inject(ActivatedRoute).snapshot.data['steps'] ?? []) as readonly StepName[]
  ).filter((name) => SHOW_ADD_ONS || name !== 'add_ons');

  /** The step on the page, once its code has loaded. `OpenStepComponent` sets it. */
  readonly shownStep = signal<{ readonly name: StepName; readonly step: BookingStep } | null>(null);

  readonly steps = computed(() =>
    flowSteps({
      route: this.names,
      signedIn: this.signedIn(),
      outOfArea: isOutOfArea(this.user().market),
      takesPayment: this.cart.takesPayment(),
      isCustomQuote: this.cart.isCustomQuote(),
      approvalRequired: this.cart.approvalRequired(),
      jobRequest: this.cart.jobRequest(),
      requiresTime: this.cart.requiresTime(),
      isZipKnown: !!this.user().zip && !!this.user().prospectId,
      outcomes: this.answers.outcomes(),
      // If the open step counted, the steps after it would close while the customer is still choosing.
      unfinished: this.names.filter((name) => this.answers.hasPick(name) && !this.isAskedHere(name)),
      hasNewCard: !!this.answers.newCard(),
    }),
  );

  /** The step that is being completed. It stays open until this has ended, even if the steps change in the meantime. */
  private readonly completing = signal<StepName | null>(null);
  private readonly isLeaving = signal(false);
  /** Until then the main button does nothing, because it has just begun to mean something else. */
  private ignoresPressesUntil = 0;
  private readonly stepNames = computed(() =>
    this.steps()
      .map(({ name }) => name)
      .join(),
  );
  /**
   * The open step. It follows the address and the list of steps, but not which steps are complete: otherwise a step
   * would close while the customer is still choosing.
   */
  readonly current = linkedSignal<
    { fragment: string | null; busy: StepName | null; names: string },
    StepName
  >({
    source: () => ({ fragment: this.history.fragment(), busy: this.completing(), names: this.stepNames() }),
    computation: ({ fragment, busy }) => busy ?? untracked(() => bookingStepToOpen(this.steps(), fragment)),
  });
  readonly isLastStep = computed(() => this.steps().at(-1)?.name === this.current());

  readonly crumbs = computed<readonly Breadcrumb[]>(() => {
    const steps = this.steps();
    return steps
      .filter(({ name }) => stepTable[name].showBreadcrumb)
      .map(({ name }) => ({
        label: stepTable[name].displayText,
        fragment: name,
        icon: stepTable[name].icon,
        active: name === this.current(),
        visited: isReachable(steps, name),
        hidden: false,
        cart: false,
      }));
  });

  private readonly formerPage = formerPage() ?? '/';

  /** What went wrong, and the step whose card shows it. */
  readonly error = signal<(StepError & { readonly step: StepName }) | null>(null);

  /** Only the price is being loaded. A customer who completes a step in the meantime waits for it then. */
  readonly isPricing = computed(() => !this.completing() && !!this.cart.quote().updating);
  /** What the page is waiting for, or null. */
  readonly waitingFor = computed<WaitingType | null>(() => {
    const name = this.completing();
    if (name && this.modal.isOpen()) return null;
    if (this.cart.quote().updating) return 'pricing';
    return name && (this.isLeaving() ? 'default' : stepTable[name].waitingType);
  });

  /** Null while the page still shows the former step, so that a second press doesn't complete the former step again. */
  readonly openStep = computed(() => {
    const shown = this.shownStep();
    return shown?.name === this.current() ? shown.step : null;
  });

  constructor() {
    this.cart.asksForPayment.set(this.names.includes('payment'));
    this.history.follow(
      (fragment) => this.leaveForAddress(fragment),
      // The cart is empty again, so the same step would stay open.
      (fragment) =>
        !this.cart.jobRequest().vehicle.id && bookingStepToOpen(this.steps(), fragment) === this.current(),
    );
    effect(() => {
      const step = this.current();
      // The page may be about to close, for instance because the session has ended.
      if (this.completing() || this.router.currentNavigation()) return;
      // The fragment may name a step that can't be opened.
      if (step !== untracked(this.history.fragment)) this.history.open(step, true);
    });
    effect(() => {
      const step = this.current();
      untracked(() => this.campaignEventsService.logBookingFlowStep(step));
    });
    let shown: StepName | null = null;
    effect(() => {
      const step = this.current();
      // Until the step's code has loaded, the page is short, and after scrolling down only the footer would be visible.
      if (shown) this.afterRender(() => bringIntoView(step));
    });
    effect(() => {
      const step = this.current();
      // The card doesn't exist before the page is ready, and can't have the focus while it is covered.
      if (step === shown || this.waitingFor() || !this.openStep()) return;
      this.showCard(step, shown !== null);
      shown = step;
    });
  }

  /** Opens another step, after saving what the customer has changed on the present one. */
  async goTo(step: StepName): Promise<void> {
    if (step === this.current() || (this.hasChange() && !(await this.leaveFor(step)))) return;
    if (!this.destroyRef.destroyed) this.show(step);
  }

  /** Goes one step back or, from the first step, to the page before. */
  back(): void {
    if (this.openStep()?.back()) return;
    const steps = this.steps();
    const position = steps.findIndex(({ name }) => name === this.current());
    if (position > 0) void this.goTo(steps[position - 1].name);
    // The browser's "Back" might lead forward again, to a step that was open before.
    else void this.router.navigateByUrl(this.formerPage);
  }

  next(): void {
    const step = nextStep(this.steps());
    const names = this.steps().map(({ name }) => name);
    if (step === 'services' && names.indexOf(step) < names.indexOf(this.current()))
      void this.showMessage('Please select a service.');
    this.show(step);
  }

  /** Runs the action of the open step's main button. Then it opens the next step, or books the cart on the last one. */
  async completeStep(): Promise<void> {
    if (performance.now() < this.ignoresPressesUntil) return;
    if (!this.completing()) this.openStep()?.accept();
    const outcome = await this.run(async (step) => {
      const completed = await step.complete();
      return completed === 'book' ? this.checkout.book() : completed;
    });
    if (this.destroyRef.destroyed) return;
    if (outcome === true) this.next();
    else if (outcome === 'start over') this.startOver();
    else if (outcome) this.showError(outcome);
  }

  /** To be called when the open step was completed without its main button. */
  stepDone(): void {
    this.note(this.current(), true);
    this.next();
  }

  /** Prevents the booking until this step has been completed again. */
  refuse(step: StepName): void {
    this.note(step, false);
  }

  /** Opens the step and shows the error on its card. On the last step, the error is shown in a dialog. */
  showError({ step: named, ...error }: StepError): void {
    if (named) this.refuse(named);
    // If the booking has no such step, the present step shows the error.
    const step = this.steps().find(({ name }) => name === named)?.name ?? this.current();
    if (step === 'confirm') return void this.showMessage(error.message ?? genericError.message);
    this.error.set({ ...error, step });
    if (step === this.current()) this.showCard(step);
    else this.show(step);
  }

  showMessage(message = ''): Promise<unknown> {
    return openErrorDialog(this.modal, { header: 'Error', message });
  }

  showUncombinable(): Promise<unknown> {
    return this.showMessage("This service can't be combined with other services!");
  }

  /**
   * Clears the choices that belonged to the former vehicle or place, and leads back to the services. What the customer
   * has just changed about anything else is saved first.
   */
  async restart(): Promise<void> {
    for (const step of ['vehicle', 'services', 'schedule'] as const) this.answers.picked(step).set(null);
    // Without a time there is none to check for another place.
    this.cart.setTime([]);
    await this.saveChange();
    this.cart.resetServices();
    this.cart.setTime([]);
    this.cart.setPreferredTechnician(null);
    this.answers.outcomes.update(({ add_ons: _, ...others }) => others);
    if (!this.completing()) this.show('services');
  }

  /** Begins another booking after the present one has been made. */
  startOver(): void {
    this.cart.reset();
    this.answers.outcomes.set({});
    this.answers.photos.set([]);
    this.next();
  }

  /** Saves what was changed on the open step before the customer goes to another page that leads back here. */
  async saveChange(): Promise<void> {
    if (this.hasChange()) await this.saveStep();
  }

  /** Whether the open step asks about the same as this one. "Confirm" asks about everything again. */
  private isAskedHere(name: StepName): boolean {
    const shown = this.shownStep()?.name;
    return !!shown && (shown === name || !!stepTable[shown].isReview);
  }

  /** Whether the customer has picked something else here than the cart holds, and believes it to be saved. */
  private hasChange(): boolean {
    const step = this.openStep();
    if (!step || this.completing()) return false;
    // Forms copy their state into the picks when the page is drawn, and the last key may have been pressed just now.
    this.application.tick();
    const isPicked = ({ name, complete }: FlowStep) =>
      complete && this.isAskedHere(name) && this.answers.hasPick(name);
    return step.hasCard() || this.steps().some(isPicked);
  }

  /**
   * Saves what was changed on the open step, as its main button would. Returns whether the wanted step may open: an
   * earlier step always may, a later one only if the customer has nothing left to correct.
   */
  private async leaveFor(wanted: StepName): Promise<boolean> {
    const left = this.current();
    const outcome = await this.saveStep();
    if (this.destroyRef.destroyed) return false;
    const names = this.steps().map(({ name }) => name);
    const isFormer = names.indexOf(wanted) < names.indexOf(left);
    if (outcome === true || isFormer || !this.hasChange()) return true;
    if (outcome) this.showError(outcome);
    return false;
  }

  /** Saves the change of a customer who leaves the open step without its main button. It never books anything. */
  private saveStep(): Promise<boolean | StepError> {
    return this.run(async (step) => {
      const outcome = await step.saveChange();
      return outcome === 'book' || outcome;
    }, true);
  }

  /** Runs an action of the open step. The step stays open until the action has ended. */
  private async run<Outcome>(
    action: (step: BookingStep) => Promise<Outcome>,
    isLeaving = false,
  ): Promise<Outcome | StepError | false> {
    const step = this.openStep();
    if (!step || this.completing()) return false;
    const name = this.current();
    const wasLastStep = this.isLastStep();
    this.error.set(null);
    this.isLeaving.set(isLeaving);
    this.completing.set(name);
    const isSettled =
      (await this.agreedPrice.settle()) && ((await this.mileageUpdate.saveTyped()?.()) ?? true);
    if (this.destroyRef.destroyed) return false;
    // The price decides which steps there are. If it is missing now, the pressed button would ask for a quote, which
    // the customer didn't mean.
    const hasChanged = this.isLastStep() !== wasLastStep;
    // Somebody who keeps pressing doesn't mean it either.
    if (hasChanged) this.ignoresPressesUntil = performance.now() + TIME_TO_NOTICE;
    const isMeant = isSettled && !hasChanged;
    const outcome =
      isMeant &&
      (await action(step).catch(async (failure: unknown) => {
        consoleLog(failure);
        await renewOutdatedClient(failure);
        return genericError;
      }));
    if (this.destroyRef.destroyed) return false;
    if (outcome === true && !stepTable[name].isReview) this.note(name, true);
    this.completing.set(null);
    return outcome;
  }

  /** Returns whether one of the browser's buttons may open another step. */
  private leaveForAddress(fragment: string | null): true | Promise<boolean> {
    const wanted = this.steps().find(({ name }) => name === fragment)?.name;
    return !wanted || wanted === this.current() || !this.hasChange() || this.leaveFor(wanted);
  }

  private note(step: StepName, isDone: boolean): void {
    this.answers.outcomes.update((outcomes) => ({ ...outcomes, [step]: isDone }));
  }

  /** Scrolls to the top of a step, and moves the focus to its heading. */
  private showCard(step: StepName, takesFocus = true): void {
    this.afterRender(() => {
      bringIntoView(step);
      if (takesFocus) focusStep(step);
    });
  }

  private afterRender(task: () => void): void {
    afterNextRender(task, { injector: this.injector });
  }

  private show(step: StepName): void {
    // If the present step no longer exists, as after a new customer's contact details, the new one takes its place in
    // the history. Otherwise "Back" would lead from there to this step again.
    this.history.open(step, !this.steps().some(({ name }) => name === this.history.fragment()));
  }
}
