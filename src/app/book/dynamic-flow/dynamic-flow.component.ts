import { Component, inject, OnDestroy } from '@angular/core';
import { BreadcrumbBarComponent } from '../../shared/breadcrumb-bar/breadcrumb-bar.component';
import { describePage } from '../../shared/page-description';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { BookingService } from '../booking/booking.service';
import { BookingFlow } from '../flow/booking-flow';
import { BookingVisit } from '../flow/booking-visit';
import { StepCardComponent } from '../flow/step-card/step-card.component';
import type { StepName } from '../flow/step-names';
import { JobRequestService } from '../job-request.service';

/** The booking wizard: one step after the other, with the cart beside them. */
@Component({
  selector: 'app-dynamic-flow',
  imports: [BreadcrumbBarComponent, FullPageSpinnerComponent, StepCardComponent, WaitingTextComponent],
  templateUrl: './dynamic-flow.component.html',
  providers: [BookingFlow, BookingVisit, BookingService],
})
export class DynamicFlowComponent implements OnDestroy {
  private readonly cart = inject(JobRequestService);
  protected readonly flow = inject(BookingFlow);

  constructor() {
    describePage('Vidadi - Book');
  }

  ngOnDestroy(): void {
    this.cart.reset();
  }

  /** The crumbs' fragments are the names of the steps. */
  protected goTo(fragment: string): void {
    this.flow.goTo(fragment as StepName);
  }
}
