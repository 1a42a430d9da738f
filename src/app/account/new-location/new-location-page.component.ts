/*
 * Runs a submit in two dependent steps: the embedded form saves the location, then the account's
 * phone number is rewritten if it differs from its parsed national number. `onSubmit` drives both
 * and goes back only when both have succeeded. `saved` outlives a failed attempt, so a retry
 * resumes at the phone number, while `busy` keeps two submits from overlapping. Failures end up in
 * `error`, and outcomes of the phone step and refusals reported by the form go to event tracking.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faAngleLeft } from '@fortawesome/free-solid-svg-icons/faAngleLeft';
import { faAngleRight } from '@fortawesome/free-solid-svg-icons/faAngleRight';
import { faLocationDot } from '@fortawesome/free-solid-svg-icons/faLocationDot';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { reasonFor } from '../../core/requests/outcome';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import type { LoggedRequest } from '../../core/tracking/user-event';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { stepBackOr } from '../../shared/links/step-back';
import { accountFrame } from '../../shared/location/location-frame';
import { LocationRefusal, NewLocationComponent } from '../../shared/location/new-location.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { phoneData } from '../../shared/phone-number/phone-number-parser';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';

const CATEGORY = 'new location';

/**
 * The page that adds a location to the customer's account. It also writes the account's phone number in its national
 * form.
 */
@Component({
  selector: 'app-new-location-page',
  imports: [
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MatButton,
    NewLocationComponent,
    WaitingTextComponent,
  ],
  templateUrl: './new-location-page.component.html',
  styleUrl: './new-location-page.component.scss',
})
export class NewLocationPageComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);

  protected readonly modal = inject(VidadiModalService);
  /**
   * Reading this throws while no form is rendered, so it is read only during a submit, not in the
   * constructor.
   */
  private readonly newLocation = viewChild.required(NewLocationComponent);
  protected readonly goToPreviousPage = stepBackOr('/account');

  protected readonly frame = accountFrame;
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly busy = signal(false);
  /** The location is saved, and only the phone number is still missing. */
  protected readonly saved = signal(false);
  protected readonly icons = { back: faAngleLeft, marker: faLocationDot, next: faAngleRight };

  constructor() {
    describePage('Vidadi - New Service Location');
  }

  protected async onSubmit(): Promise<void> {
    // `busy` is set before the first await, so a second press finds it true and sends nothing. A
    // press after the session has ended is ignored too.
    if (this.busy() || !this.authService.loggedIn()) return;
    this.busy.set(true);
    this.error.set(null);
    // If the location was added but the phone update failed, `saved` is true and `busy` false
    // again. The next submit then skips this line's request, which would otherwise add the
    // location a second time.
    if (!this.saved()) this.saved.set(await this.addLocation());
    // The spinner stays until the page has been left.
    if (this.saved() && (await this.updatePhone())) this.goToPreviousPage();
    else this.busy.set(false);
  }

  protected trackRefusal({ request, location, responseCode }: LocationRefusal): void {
    // The request is compared by identity, so the form has to report the very method of
    // `UserService`, not a wrapper or a bound copy. The same response code from another request is
    // tracked as a plain error.
    const isOutside =
      responseCode === RESPONSE_CODE.NOT_IN_SERVICE_AREA && request === this.userService.validateLocation;
    this.track(isOutside ? 'error - out of service area' : 'error', request, location);
  }

  private async addLocation(): Promise<boolean> {
    // The outcome can be absent. Then no error is shown and false is returned, which makes
    // `onSubmit` release the page without touching the phone number.
    const outcome = await this.newLocation().complete();
    if (outcome?.error) this.error.set(outcome.error);
    return !!outcome?.location;
  }

  private async updatePhone(): Promise<boolean> {
    const user = this.userService.user();
    const number = phoneData(user.phoneE164);
    // A number that can't be parsed counts as success as well, because the location is already
    // saved and there is nothing to write. If both values are 2025550123, for example, no request
    // is sent and the event names none.
    if (!number || number.nationalNumber === user.phone) {
      this.track('success', null, '');
      return true;
    }

    const changes = { phone: number.nationalNumber, countryCode: number.countryCode };
    const outcome = await this.userService.saveUser(changes);
    // This merged copy only feeds the tracking event. The request itself carries just the two
    // changed fields.
    const changed = { ...user, ...changes };
    if (outcome.is === 'done') {
      this.track('success', this.userService.updateUser, changed);
      return true;
    }
    this.track('error', this.userService.updateUser, changed, 'update phone');
    this.error.set(reasonFor(outcome, { message: "Uh oh! The phone number didn't save. Please try again." }));
    return false;
  }

  private track(
    label: string,
    request: LoggedRequest | null,
    endpointParams: object | '',
    action?: string,
  ): void {
    const { ADD_LOCATION } = USER_EVENT_TYPE;
    const event = pageEvent(ADD_LOCATION, CATEGORY, label, request, endpointParams);
    // The action is added to a copy of the event, nested under `ga`, so that the other `ga` fields
    // survive. Without an action the event is sent as built.
    this.eventTrackingService.trackEvent(action ? { ...event, ga: { ...event.ga, action } } : event);
  }
}
