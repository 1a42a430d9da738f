/*
 * Offers the saved locations for a booking and saves the details of the chosen one before the
 * dialog moves on. `complete` takes the location from the selector, may ask for confirmation,
 * sends the details through `savedPlaces` and turns the outcome into a location or an error.
 * `isVerified` links the methods: a confirmation is remembered across attempts until another
 * location is chosen.
 */
import { Component, computed, inject, input, model, output, viewChild } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Location } from '../../core/records/location';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { SavedPlaces } from '../../core/user/saved-places';
import { UserService } from '../../core/user/user.service';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import { DETAILS_IN_DOUBT } from '../../shared/location/location-details';
import { quoteFrame } from '../../shared/location/location-frame';
import { LocationSelectorComponent } from '../../shared/location/location-selector.component';
import type { NewLocationOutcome } from '../../shared/location/new-location.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';

const COMPONENT = 'deprecated-location-selector';

const KEY_PLACEHOLDER =
  'How will you get the keys to your Technician? \n(Meet at the vehicle, leave at reception, etc.)';
const NOTHING_CHOSEN =
  'We need an address in order to add your location. Please select a location from the dropdown.';
const INVALID_ADDRESS =
  "Your address doesn't appear to be valid. Please verify everything is entered correctly.";

/** Lets the customer choose one of the saved locations. Changes to the details of the location are saved, too. */
@Component({
  selector: 'app-saved-location',
  imports: [LocationSelectorComponent],
  template: `
    <app-location-selector
      [userLocations]="locations()"
      [data]="selectedLocation()"
      [errors]="errors"
      [keyPlaceholder]="keyPlaceholder"
      [loggedAs]="component"
      (addLocation)="addLocation.emit()"
      (locationChosen)="chosen()"
    />
  `,
})
export class SavedLocationComponent {
  private readonly userService = inject(UserService);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly track = this.eventTrackingService.replyTracker(COMPONENT);
  private readonly modal = inject(VidadiModalService);
  private readonly user = this.userService.user;
  /**
   * Reading a required view child before the view exists throws, so `complete` and `location` can
   * be used only once the template is rendered.
   */
  private readonly selector = viewChild.required(LocationSelectorComponent);

  readonly locations = input.required<readonly Location[]>();
  /** An empty record if no location is chosen yet. */
  readonly selectedLocation = input.required<Location>();
  readonly busy = model(false);
  readonly addLocation = output();

  protected readonly errors = quoteFrame.errors;
  protected readonly keyPlaceholder = KEY_PLACEHOLDER;
  protected readonly component = COMPONENT;
  /** The chosen location, with its details as they are in the form. */
  readonly location = computed(() => this.selector().location());
  /** The customer has confirmed the details of the chosen location. */
  private isVerified = false;

  async complete(): Promise<NewLocationOutcome | null> {
    const location = this.selector().complete();
    if (!location) return { error: { header: 'Oops!', message: this.reminder() } };
    // Null means neither success nor error: the dialog stays on this step and shows no message,
    // since the customer has just declined the warning.
    if (!(await this.isCertain())) return null;

    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.NEXT_COMPONENT);
    this.busy.set(true);
    const outcome = await this.savedPlaces.describe(location);
    this.busy.set(false);
    const isSaved = outcome.is === 'done';
    const code = codeOf(outcome);
    this.track(isSaved, this.userService.updateLocation, location, code);
    if (isSaved) return { location };
    const isInvalid = code === RESPONSE_CODE.INVALID_ADDRESS;
    // A rejected address gets its own text, because the customer can correct it. Other failures
    // take their reason from the outcome.
    return { error: isInvalid ? { header: 'Bummer!', message: INVALID_ADDRESS } : reasonFor(outcome, {}) };
  }

  protected chosen(): void {
    // A confirmation holds for one location, so choosing anew has to withdraw it.
    this.isVerified = false;
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.SELECT_LOCATION);
  }

  private reminder(): string | undefined {
    const location = this.selector().location();
    if (!location.id) return NOTHING_CHOSEN;
    // Finds the first gap in this order, so one reminder is shown at a time. A location with a
    // type but neither notes nor key details yields the reminder for 'notes'. If none is missing,
    // the result is undefined.
    const missing = (['type', 'notes', 'keyDetails'] as const).find((detail) => !location[detail]);
    return missing && quoteFrame.reminders[missing];
  }

  private async isCertain(): Promise<boolean> {
    // The warning concerns fleet users who left the details as they were. For others, or after an
    // edit, no dialog opens.
    if (!this.user().fleet || this.selector().detailsChanged()) return true;
    // `||=` opens the dialog only while `isVerified` is false. After a yes, a retry following a
    // failed save does not ask again; after a no, the next attempt does.
    this.isVerified ||= await openWarningModal(this.modal, { warningMessage: DETAILS_IN_DOUBT });
    return this.isVerified;
  }
}
