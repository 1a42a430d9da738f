/*
 * Reads the first time slot, the chosen technician and the service hours from the cart's signals,
 * so the facts on the card follow a change of the cart without any call. While the card is being
 * edited, a scheduler takes their place. save() leaves the actual saving to that scheduler and
 * uses its answer to decide whether the card closes. The card's "Save" button leads there, and so
 * does SummaryComponent when the customer leaves the page with a time that is picked but not
 * saved.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, inject, linkedSignal, viewChild } from '@angular/core';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { UserService } from '../../../core/user/user.service';
import { timestampFromDate } from '../../../core/utilities/dates';
import { SchedulingWindowPipe } from '../../../shared/pipes/scheduling-window.pipe';
import { BookingAnswers } from '../../stored/booking-answers';
import { CartQuote, JobRequestService } from '../../cart/job-request.service';
import { SchedulerComponent } from '../schedule/scheduler.component';
import { SummaryCardComponent } from './summary-card.component';

/** Shows when which technician comes and how long the work takes, and lets the customer change the time. */
@Component({
  selector: 'app-date-time-summary',
  imports: [DatePipe, SchedulerComponent, SchedulingWindowPipe, SummaryCardComponent],
  template: `
    <app-summary-card
      #card
      heading="Date & Time"
      [icon]="icons.time"
      step="schedule"
      [canSave]="!!scheduler()?.ready()"
      (save)="save()"
    >
      @if (card.editing()) {
        <app-scheduler />
      } @else {
        <dl id="dateTimeSummary" class="facts">
          <div>
            <dt>Date:</dt>
            <dd id="dateSummary">{{ start() | date: 'EEEE, MMM d y' }}</dd>
          </div>
          <div>
            <dt>Arrival Time:</dt>
            <dd id="timeSummary">{{ start() | schedulingWindow: market() : user().fleet }}</dd>
          </div>
          @if (jobRequest().customerSelectedProviderId) {
            <div>
              <dt>Preferred Technician:</dt>
              <dd id="technicianSummary">{{ answers.technicianName() }}</dd>
            </div>
          }
          @if (timeEstimate(); as hours) {
            <div>
              <dt>Time Estimate:</dt>
              <dd id="timeEstimate">{{ hours }} {{ hours > 1 ? 'hours' : 'hour' }}</dd>
            </div>
          }
        </dl>
      }
    </app-summary-card>
  `,
  styleUrl: './summary-facts.scss',
})
export class DateTimeSummaryComponent {
  private readonly cart = inject(JobRequestService);
  protected readonly answers = inject(BookingAnswers);
  protected readonly user = inject(UserService).user;
  /**
   * Public because SummaryComponent looks through the cards of its parts: one that is still being
   * edited holds up the booking and gets the reminder.
   */
  readonly card = viewChild.required(SummaryCardComponent);
  protected readonly scheduler = viewChild(SchedulerComponent);

  protected readonly jobRequest = this.cart.jobRequest;
  protected readonly market = this.cart.market;
  /**
   * Null while the job request has no time, so the date stays empty instead of failing on a
   * missing slot.
   */
  protected readonly start = computed(() => {
    const [slot] = this.jobRequest().times;
    return slot ? timestampFromDate(slot.startDate) : null;
  });
  /** The former estimate stays while a new price is being loaded. */
  protected readonly timeEstimate = linkedSignal<CartQuote, number | undefined>({
    source: this.cart.quote,
    // Zero counts as missing, just like undefined: after a quote with 2 hours, one with 0 still
    // gives 2, and one with 3 gives 3. Before the first estimate there is no former value either,
    // and the row stays hidden.
    computation: ({ serviceHours }, former) => serviceHours || former?.value,
  });
  protected readonly icons = { time: faCalendarDays };

  async save(): Promise<boolean> {
    // Has to come before saveChange, so that a time that was merely proposed counts as picked by
    // then.
    this.scheduler()?.accept();
    // Without an open editor there is no scheduler. The result is then false, and the card is left
    // as it is.
    const isSaved = !!(await this.scheduler()?.saveChange());
    if (isSaved) this.card().close();
    return isSaved;
  }
}
