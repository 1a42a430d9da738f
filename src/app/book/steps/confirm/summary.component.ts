import { Component, inject, viewChild, viewChildren } from '@angular/core';
import { preloadNextPage } from '../../../core/utilities/page-code';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepOutcome } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import type { StepName } from '../step-names';
import { ChosenTime } from '../schedule/chosen-time';
import { AddOnOffersService } from '../add-ons/add-on-offers.service';
import { DateTimeSummaryComponent } from './date-time-summary.component';
import { LocationSummaryComponent } from './location-summary.component';
import { PaymentSummaryComponent } from './payment-summary.component';
import { TotalSummaryComponent } from './total-summary.component';
import { VehicleSummaryComponent } from './vehicle-summary.component';

type SummaryPart =
  DateTimeSummaryComponent | LocationSummaryComponent | PaymentSummaryComponent | VehicleSummaryComponent;

/** The last step: it shows the whole booking before it is made. The customer can change each part in its place. */
@Component({
  selector: 'app-summary',
  imports: [
    DateTimeSummaryComponent,
    LocationSummaryComponent,
    PaymentSummaryComponent,
    TotalSummaryComponent,
    VehicleSummaryComponent,
  ],
  template: `
    <div class="columns">
      <app-total-summary
        [addOns]="addOns.offers()"
        [(photos)]="answers.photos"
        [hideAddMoreServices]="answers.isSingleService()"
        (changedServices)="verifyTime()"
        (uncombinableService)="flow.showUncombinable()"
        (clickAddServices)="flow.goTo('services')"
      />
      <div class="stack">
        <app-vehicle-summary #part />
        @if (hasStep('schedule')) {
          <app-date-time-summary #part #time />
        }
        <app-location-summary #part #location (locationChanged)="verifyTime()" />
        @if (hasStep('payment')) {
          <app-payment-summary #part #payment />
        }
      </div>
    </div>
  `,
  styleUrl: './summary.component.scss',
})
export class SummaryComponent extends BookingStep {
  private readonly cart = inject(JobRequestService);
  private readonly chosenTime = inject(ChosenTime);
  protected readonly flow = inject(BookingFlow);
  protected readonly answers = inject(BookingAnswers);
  protected readonly addOns = inject(AddOnOffersService);
  private readonly parts = viewChildren<SummaryPart>('part');
  private readonly time = viewChild<DateTimeSummaryComponent>('time');
  private readonly location = viewChild.required<LocationSummaryComponent>('location');
  private readonly payment = viewChild<PaymentSummaryComponent>('payment');

  /** Whether the chosen time is still possible after the changes made here. */
  private timeHolds = Promise.resolve(true);

  constructor() {
    super();
    preloadNextPage('/appointments');
  }

  async complete(): Promise<StepOutcome> {
    const open = this.parts().find(({ card }) => card().editing());
    if (open) {
      open.card().remind();
      return false;
    }
    // With fewer services, the appointment would be longer than necessary.
    if (this.cart.rescheduleRequired()) this.verifyTime();
    return (await this.timeHolds) && 'book';
  }

  /** If an editor can't save its change, the step that asks the same question shows it. */
  override async saveChange(): Promise<StepOutcome> {
    const editors = { schedule: this.time(), location: this.location(), payment: this.payment() };
    for (const step of ['schedule', 'location', 'payment'] as const)
      if (this.answers.hasPick(step)) await editors[step]?.save();
    return this.timeHolds;
  }

  /** Whether the booking has this step. If not, there is nothing to show for it. */
  protected hasStep(step: StepName): boolean {
    return this.flow.steps().some(({ name }) => name === step);
  }

  protected verifyTime(): void {
    this.timeHolds = this.chosenTime.verify();
  }
}
