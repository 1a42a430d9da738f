import { DestroyRef, inject, Injectable } from '@angular/core';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { leadsAway } from '../../../core/requests/http-failure';
import { LatestQuestion } from '../../../core/utilities/latest-question';
import { BookingAnswers } from '../../stored/booking-answers';
import { BookingFlow } from '../../pages/booking-flow';
import { JobRequestService } from '../../cart/job-request.service';

/**
 * Checks whether the chosen time is still possible after the services or the place have changed. Each booking page
 * provides its own instance.
 */
@Injectable()
export class ChosenTime {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly answers = inject(BookingAnswers);
  private readonly destroyRef = inject(DestroyRef);
  private readonly question = new LatestQuestion();
  private verification = Promise.resolve(true);

  /**
   * Returns true if the time is still possible, or if the customer hasn't chosen one yet. Otherwise it shows a message
   * and opens the schedule. If a newer check has begun in the meantime, it returns the result of that one.
   */
  verify(): Promise<boolean> {
    this.verification = this.ask();
    return this.verification;
  }

  private async ask(): Promise<boolean> {
    const isLatest = this.question.ask();
    const { location } = this.cart.jobRequest();
    if (location.id) this.cart.setTimesLocationId(location.id);
    // The length of the job is part of its price.
    if (this.cart.quote().updating) await this.cart.priceSettled();
    const [slot] = this.cart.jobRequest().times;
    // The customer already knows that another time has to be chosen, or can't choose one in this booking.
    if (!slot || this.answers.outcomes().schedule === false || !this.isAsked()) return true;

    const reply = await this.cart.getAvailability();
    // A customer who has to sign in again comes back to this booking, and the time is checked then.
    if (this.destroyRef.destroyed || leadsAway(reply)) return false;
    const { responseCode, availability } = reply;
    if (!isLatest()) return this.verification;
    // The customer has chosen another time in the meantime, or has removed it.
    if (this.cart.jobRequest().times[0] !== slot) return true;
    const isKnown = responseCode === RESPONSE_CODE.SUCCESS || responseCode === RESPONSE_CODE.NO_AVAILABILITY;
    if (!isKnown) return this.reschedule('Something went wrong while verifying your time. Please try again.');

    if (responseCode === RESPONSE_CODE.SUCCESS) {
      if (!this.cart.rescheduleRequired()) return true;
      const first = availability?.[0];
      if (first?.startDate === slot.startDate) {
        this.cart.setTime([{ ...slot, endDate: first.endDate }]);
        return true;
      }
    }
    return this.reschedule('Your time is no longer available. Please pick a new time.');
  }

  private async reschedule(message: string): Promise<false> {
    this.flow.refuse('schedule');
    await this.flow.showMessage(message);
    void this.flow.goTo('schedule');
    return false;
  }

  private isAsked(): boolean {
    return this.flow.steps().some(({ name }) => name === 'schedule');
  }
}
