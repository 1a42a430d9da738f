/*
 * Puts the page together from services that live exactly as long as the component, because it
 * provides them itself. Creating `BookingPage` already begins to open the booking, and the landing
 * page's details are applied right after that. The template then reads the state of the page and
 * the flow.
 */
import { Component, computed, inject } from '@angular/core';
import { BreadcrumbBarComponent } from '../../shared/breadcrumb-bar/breadcrumb-bar.component';
import { describePage } from '../../shared/page-description';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { BookingCartComponent } from './booking-cart.component';
import { BookingLoginComponent } from './booking-login.component';
import { BookingPage, bookingPageProviders } from './booking-page';
import { BookingFlow } from './booking-flow';
import { StepCardComponent } from '../steps/step-card/step-card.component';
import type { StepName } from '../steps/step-names';
import { LandingPageService } from './landing-page.service';
import { AddOnOffersService } from '../steps/add-ons/add-on-offers.service';

/** The page for most bookings: it shows one step after the other, with the cart beside them. */
@Component({
  selector: 'app-dynamic-flow',
  imports: [
    BookingCartComponent,
    BookingLoginComponent,
    BreadcrumbBarComponent,
    FullPageSpinnerComponent,
    StepCardComponent,
    WaitingTextComponent,
  ],
  templateUrl: './dynamic-flow.component.html',
  providers: bookingPageProviders,
})
export class DynamicFlowComponent {
  /**
   * `saveChangeGuard` reads this field when the page is left, so it has to stay public under this
   * name.
   */
  readonly page = inject(BookingPage);
  protected readonly flow = inject(BookingFlow);
  protected readonly addOns = inject(AddOnOffersService);
  /** The last step shows the whole booking itself. */
  protected readonly showsCart = computed(() => this.flow.current() !== 'confirm');

  constructor() {
    describePage('Vidadi - Book');
    // The page has to be injected before this call: it restores the stored answers at once, and
    // `apply` takes the landing page from them if no new details have arrived.
    inject(LandingPageService).apply(this.page.goesOn);
  }

  /** The crumbs' fragments are the names of the steps. */
  protected goTo(fragment: string): void {
    // Nothing checks the cast at run time, so the crumbs may carry only names of steps.
    void this.flow.goTo(fragment as StepName);
  }
}
