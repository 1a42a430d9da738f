/*
 * Wraps the form for a new location for use in the booking dialog, adding the saving of the phone
 * number and event tracking. `complete` runs the two savings in order, first the phone and then
 * the location, and returns a location or an error for the dialog to act on. Refusals reach the
 * tracking through the form's `refused` event, separately from that result.
 */
import { Component, computed, inject, input, model, viewChild } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import type { Location } from '../../core/records/location';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { quoteFrame } from '../../shared/location/location-frame';
import {
  LocationRefusal,
  NewLocationComponent,
  NewLocationOutcome,
} from '../../shared/location/new-location.component';
import { phoneData } from '../../shared/phone-number/phone-number-parser';

const COMPONENT = quoteFrame.component;

/** Lets the customer add a location for the appointment, and saves the phone number that is entered with it. */
@Component({
  selector: 'app-new-location-shared',
  imports: [NewLocationComponent],
  template: `<app-new-location
    [coversPage]="true"
    [frame]="frame"
    [begun]="begun()"
    (refused)="trackRefusal($event)"
  />`,
})
export class NewLocationSharedComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly track = this.eventTrackingService.replyTracker(COMPONENT);
  private readonly newLocation = viewChild.required(NewLocationComponent);

  /** What the customer had entered before going back. */
  readonly begun = input<Location | null>(null);
  readonly busy = model(false);
  /**
   * The dialog reads this when the customer goes back and hands it in again as `begun`, so that a
   * half-filled form is not lost.
   */
  readonly change = computed(() => this.newLocation().change());
  protected readonly frame = quoteFrame;

  async complete(): Promise<NewLocationOutcome | null> {
    // The phone number is saved first: if that fails, no location exists that the next attempt would add again.
    const error = this.newLocation().isValid() ? await this.updatePhone() : null;
    // Ends the attempt before the form is asked to add the location. An invalid form leaves
    // `error` null, so it goes on to the form's own `complete`.
    if (error) return { error };
    const outcome = await this.newLocation().complete();
    if (outcome?.location) {
      // The method is passed as a reference that tells the tracking which request this was; it is
      // not called here.
      const added = [this.userService.addLocation, outcome.location] as const;
      this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', ...added, RESPONSE_CODE.SUCCESS);
    }
    return outcome;
  }

  protected trackRefusal({ request, location, responseCode }: LocationRefusal): void {
    const outcome = [request, location, responseCode] as const;
    // Requests are told apart by comparing method references. A refused `addLocation` is tracked
    // whatever its code, any other request just for NOT_IN_SERVICE_AREA.
    if (request === this.userService.addLocation)
      this.eventTrackingService.trackErrorEvent(COMPONENT, 'error', ...outcome);
    else if (responseCode === RESPONSE_CODE.NOT_IN_SERVICE_AREA)
      this.eventTrackingService.trackErrorEvent(COMPONENT, 'error - out of service area', ...outcome);
  }

  /** Saves the phone number if it has changed. Returns why that failed, or null. */
  private async updatePhone(): Promise<ErrorRecord | null> {
    const phone = this.newLocation().phone();
    const user = this.userService.user();
    // Both numbers are compared in E.164 form, so the same number written differently does not
    // cause a request. No phone at all also counts as nothing to save.
    if (!phone || phone.e164Number === phoneData(user.phone, user.countryCode)?.e164Number) return null;

    const { nationalNumber, e164Number: phoneE164, countryCode } = phone;
    const changes = { phone: nationalNumber, phoneE164, countryCode };
    this.busy.set(true);
    const outcome = await this.userService.saveUser(changes);
    this.busy.set(false);
    const isSaved = outcome.is === 'done';
    // The tracking gets the whole user with the new phone fields laid over the old ones, while the
    // request above carries the three changed fields.
    const changed = { ...user, ...changes };
    this.track(isSaved, this.userService.updateUser, changed, codeOf(outcome));
    if (isSaved) return null;
    return reasonFor(outcome, {
      header: 'Uh oh!',
      message: "The phone number didn't save. Please try again.",
    });
  }
}
