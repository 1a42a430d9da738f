/*
 * Lays out the booking of one service as a row of step cards with a bar of entries above the same
 * data. The flow owns the steps, their completion and the current one; this component derives
 * cards and entries from it and sends requests for a step back through goTo. The constructor
 * prepares the shared answers and the cart before the template first renders.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { faCartShopping } from '@fortawesome/free-solid-svg-icons/faCartShopping';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { moneyText } from '../../core/utilities/money';
import type { Breadcrumb } from '../../shared/breadcrumb-bar/breadcrumb';
import { BreadcrumbBarComponent } from '../../shared/breadcrumb-bar/breadcrumb-bar.component';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { BookingCartComponent } from './booking-cart.component';
import { BookingLoginComponent } from './booking-login.component';
import { BookingPage, bookingPageProviders } from './booking-page';
import { BookingFlow } from './booking-flow';
import { BookingAnswers } from '../stored/booking-answers';
import { isReachable } from '../steps/flow-steps';
import { StepCardComponent } from '../steps/step-card/step-card.component';
import { STEP_LOADERS, stepLoaders } from '../steps/step-loaders';
import { stepTable } from '../steps/step-table';
import type { StepName } from '../steps/step-names';
import { JobRequestService } from '../cart/job-request.service';
import { LandingPageService } from './landing-page.service';

/** This page has the same steps as other bookings, except for the step that asks for the service. */
const ownStepLoaders = {
  ...stepLoaders,
  services: {
    // Stands after the spread, so it replaces the shared loader of the same key; the other steps
    // keep theirs. The step's code is fetched only when this function is called.
    load: () =>
      import('../steps/single-service/single-service-step.component').then(
        (file) => file.SingleServiceStepComponent,
      ),
  },
};

/** The page that books the one service of a landing page. It shows all steps, and only the open one is unfolded. */
@Component({
  selector: 'app-single-service-flow',
  imports: [
    BookingCartComponent,
    BookingLoginComponent,
    BreadcrumbBarComponent,
    FullPageSpinnerComponent,
    IconComponent,
    StepCardComponent,
    WaitingTextComponent,
  ],
  templateUrl: './single-service-flow.component.html',
  providers: [...bookingPageProviders, { provide: STEP_LOADERS, useValue: ownStepLoaders }],
})
export class SingleServiceFlowComponent {
  private readonly injector = inject(Injector);
  private readonly modal = inject(VidadiModalService);
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  readonly page = inject(BookingPage);
  protected readonly flow = inject(BookingFlow);

  protected readonly sections = computed(() => {
    const steps = this.flow.steps();
    // The name follows the spread of the table's row and so wins over one in that row. Comparing
    // with the flow's current step leaves the other cards folded.
    return steps.map(({ name, complete }) => ({
      ...stepTable[name],
      name,
      complete,
      isOpen: name === this.flow.current(),
      isReachable: isReachable(steps, name),
    }));
  });
  /**
   * The cart is no step of the flow, so it is never active and is appended after the flow's own
   * entries. A total of 0 shows no amount, and the entry counts as visited once a service is
   * checked.
   */
  protected readonly crumbs = computed<readonly Breadcrumb[]>(() => {
    const { total, currency } = this.cart.quote();
    const cart = {
      label: 'Cart',
      fragment: 'cart',
      icon: faCartShopping,
      content: total ? moneyText(total, currency?.code) : undefined,
      active: false,
      visited: this.cart.checkedServices().length > 0,
      hidden: false,
      cart: true,
    };
    return [...this.flow.crumbs(), cart];
  });
  protected readonly icons = { done: faCheck };

  constructor() {
    describePage('Vidadi - Book');
    inject(LandingPageService).apply(this.page.goesOn);
    this.answers.isSingleService.set(true);
    // The services step of this page asks about this product itself, so the catalog must not open it.
    this.answers.singleProductId.update((known) => this.cart.preselectedProductIds[0] ?? known);
    // Emptied only after its first id was read above: [4010, 4027] makes 4010 the single product,
    // while an empty list keeps the product known before.
    this.cart.preselectedProductIds = [];
  }

  /**
   * Opens a step or, on narrow windows, the cart. Wide windows show the cart beside the steps, without an entry in the
   * bar.
   */
  protected async goTo(fragment: string): Promise<void> {
    // Whatever is not 'cart' is taken for a step name without a check at run time, so another
    // entry that is no step needs its own case here.
    if (fragment !== 'cart') return this.flow.goTo(fragment as StepName);
    // With this component's injector the dialog can find the flow and answers provided for this
    // page, which an injector from outside would not know.
    const { injector } = this;
    const code = await this.modal.load(() => import('./single-service-cart.component'));
    // Without loaded code no dialog opens and the page stays as it is.
    if (code)
      await openComponentDialog(this.modal, code.SingleServiceCartComponent, { title: 'Cart', injector });
  }
}
