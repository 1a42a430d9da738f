import { inject, Injectable } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { JobRequestService } from '../job-request.service';
import { BookingFlow } from './booking-flow';

/** The time that was chosen for a booking, once its services or its place have changed. */
@Injectable()
export class ChosenTime {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);

  /** Whether the time still holds, or none is chosen yet. Otherwise it says so and leads to the schedule. */
  async verify(): Promise<boolean> {
    const [slot] = this.cart.jobRequest().times;
    if (!slot) return true;
    const { responseCode, availability } = await this.cart.getAvailability();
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
    await this.flow.tell(message);
    if (this.flow.steps().some(({ name }) => name === 'schedule')) this.flow.goTo('schedule');
    return false;
  }
}
