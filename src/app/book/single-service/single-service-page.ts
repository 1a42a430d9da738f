/*
 * Drives a page that shows the booking steps as sections, with breadcrumbs above the flow's order.
 * The flow knows the steps, which one is open and which are complete; `sections` joins that with
 * the step table, and `crumbs` adds the cart at the end. On creation the wanted product moves from
 * the cart to the visit, where the replaced services step looks for it.
 */
import { computed, Directive, inject, Injector } from '@angular/core';
import { faCartShopping, faCheck } from '@fortawesome/free-solid-svg-icons';
import { SCREEN_WIDTH } from '../../core/constants/display';
import type { Breadcrumb } from '../../shared/breadcrumb-bar/breadcrumb';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { BookingPage, bookingPageProviders } from '../booking/booking-page';
import { BookingFlow } from '../flow/booking-flow';
import { BookingVisit } from '../flow/booking-visit';
import { isReachable } from '../flow/flow-steps';
import { STEP_LOADERS, stepLoaders } from '../flow/step-loaders';
import { stepTable } from '../flow/step-table';
import type { StepName } from '../flow/step-names';
import { JobRequestService } from '../job-request.service';
import { LandingPageService } from '../landing-page/landing-page.service';
import { ChosenTime } from '../schedule/chosen-time';
import { BookedVehicleService } from '../vehicle/booked-vehicle.service';
import { SingleServiceCartComponent } from './single-service-cart.component';

/** The steps are the wizard's, but for the one that asks for the service. */
export const singleServiceProviders = [
  ...bookingPageProviders,
  {
    provide: STEP_LOADERS,
    useValue: {
      ...stepLoaders,
      services: {
        // Stands after the spread of the wizard's loaders, so this one wins for `services`. The
        // import waits until `load` is called.
        load: () => import('./single-service-step.component').then((file) => file.SingleServiceStepComponent),
      },
    },
  },
];

/** Books the one service of a landing page: all steps on one page, the open one unfolded. */
@Directive()
export abstract class SingleServicePage {
  private readonly injector = inject(Injector);
  private readonly modal = inject(VidadiModalService);
  protected readonly cart = inject(JobRequestService);
  protected readonly page = inject(BookingPage);
  protected readonly flow = inject(BookingFlow);
  protected readonly visit = inject(BookingVisit);
  protected readonly chosenTime = inject(ChosenTime);
  protected readonly bookedVehicle = inject(BookedVehicleService);

  protected readonly sections = computed(() => {
    const steps = this.flow.steps();
    return steps.map(({ name, complete }) => ({
      ...stepTable[name],
      name,
      complete,
      isOpen: name === this.flow.current(),
      isReachable: isReachable(steps, name),
    }));
  });
  protected readonly crumbs = computed<readonly Breadcrumb[]>(() => {
    // A total that is missing or zero leaves the crumb without an amount, while 51.1 is shown as
    // $51.10.
    const { total } = this.cart.quote();
    const cart = {
      label: 'Cart',
      fragment: 'cart',
      icon: faCartShopping,
      content: total ? `$${total.toFixed(2)}` : undefined,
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
    inject(LandingPageService).take(this.page.goesOn);
    this.visit.isSingleService.set(true);
    // The step asks about it in place of the catalog.
    this.visit.singleProductId.set(this.cart.preselectedProductIds[0] ?? null);
    // The visit has the id now, so the list is emptied. Only the first counts: [12, 30] leaves 12
    // on the visit, and an empty list leaves null, for which the step offers the whole catalog.
    this.cart.preselectedProductIds = [];
  }

  /**
   * The cart is a crumb but no step, so it has to be caught before the cast to a step name.
   */
  protected goTo(fragment: string): void {
    if (fragment === 'cart') this.showCart();
    else this.flow.goTo(fragment as StepName);
  }

  private showCart(): void {
    // The width is read at each press, so a resized window is treated by its present size.
    if (innerWidth > SCREEN_WIDTH.MIN_DESKTOP_WIDTH)
      return document.getElementById('cart')?.scrollIntoView({ behavior: 'smooth' });
    // The page's injector goes along so that the cart in the dialog can work with the page's own
    // visit and job request.
    void openComponentDialog(this.modal, SingleServiceCartComponent, {
      title: 'Cart',
      injector: this.injector,
    });
  }
}
