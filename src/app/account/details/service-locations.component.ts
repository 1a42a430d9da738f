/*
 * Shows the saved places and removes them one at a time. Opening the page loads the list; after a
 * confirmed removal the place is filtered out here rather than loading everything again. remove()
 * handles the dialog, the busy mark and the message, while send() makes the request, updates the
 * list and tracks the outcome. A failed load offers another try only when there is no list to
 * show.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faLocationDot } from '@fortawesome/free-solid-svg-icons/faLocationDot';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Location } from '../../core/records/location';
import { AskOnce } from '../../core/requests/ask-once';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { SavedPlaces } from '../../core/user/saved-places';
import { UserService } from '../../core/user/user.service';
import { LoadedList } from '../../core/utilities/loaded-list';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { fullAddress, FullAddressPipe } from '../../shared/pipes/full-address.pipe';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { accountEvent } from '../account-event';

const notLoaded: ErrorRecord = { message: 'Error fetching locations, please try again.' };

/** Lists the places that the user has saved. */
@Component({
  selector: 'app-service-locations',
  imports: [
    ErrorComponent,
    IconComponent,
    FullAddressPipe,
    MatButton,
    RouterLink,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  template: `
    <h2 [appTakesFocus]="removed()">Service Locations</h2>
    @if (error(); as error) {
      <app-error [error]="error">
        @if (!locations()) {
          <app-try-again (pressed)="load()" />
        }
      </app-error>
    }
    @if (locations(); as locations) {
      <ul class="settings">
        @for (location of locations; track location.id) {
          <li class="setting">
            <app-icon [icon]="icons.place" />
            <span>{{ location | fullAddress }}</span>
            @if (removing() === location.id) {
              <app-vidadi-spinner diameter="20" />
            }
            <button
              type="button"
              class="link"
              [disabled]="removing() && removing() !== location.id"
              (click)="remove(location)"
            >
              Remove
              <span class="visually-hidden">{{ location | fullAddress }}</span>
            </button>
          </li>
        } @empty {
          <li class="quiet">You haven't saved any locations yet.</li>
        }
      </ul>
    } @else if (!error()) {
      <app-vidadi-spinner diameter="53" />
    }
    <a matButton="outlined" routerLink="/newlocation">
      <app-icon [icon]="icons.add" />
      Add location
    </a>
  `,
  host: { class: 'card' },
})
export class ServiceLocationsComponent {
  private readonly userService = inject(UserService);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Holds the records for both paths, loading and removing. Its signal has no value until a list
   * has arrived, which the template uses to choose between spinner and list.
   */
  private readonly list = new LoadedList<Location>();
  protected readonly locations = this.list.records;
  /**
   * The id of the place being removed. Its row shows a spinner, and the buttons of the other rows
   * are disabled.
   */
  protected readonly removing = signal<number | null>(null);
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly icons = { add: faPlus, place: faLocationDot };
  /** The heading takes the focus after each removal, unless the user has gone on to something else. */
  protected readonly removed = signal(0);

  constructor() {
    void this.load();
    // If a new place was still being saved when the user came back to this page, the list is loaded again afterwards.
    void inject(AskOnce)
      .settled()
      .then((isAny) => isAny && !this.destroyRef.destroyed && void this.load());
  }

  protected async remove(location: Location): Promise<void> {
    // The button of the row being removed stays enabled, so a second press has to be ignored here.
    // An id of 0 is turned away too, as it couldn't mark a removal as running.
    if (!location.id || this.removing()) return;
    const isConfirmed = await openWarningModal(this.modal, {
      warningMessage: 'Are you sure you want to remove this service location?',
      warningContent: fullAddress(location),
    });
    if (!isConfirmed) return;
    // Waits for the confirmation, so that cancelling keeps an earlier message on the page.
    this.error.set(null);
    this.removing.set(location.id);
    const refusal = await this.send(location.id);
    this.removing.set(null);
    // Either shows the refusal or, with null, leaves the error empty.
    this.error.set(refusal);
    // The count changes with each removal, so the heading is notified again the second time, which
    // a flag left at true wouldn't do.
    if (!refusal) this.removed.update((count) => count + 1);
  }

  /** Removes a place. Returns why it is still there, or null. */
  private async send(locationId: number): Promise<ErrorRecord | null> {
    // Must be taken before the request, so that it covers the whole wait.
    const stillOpen = this.authService.watchSession();
    const body = { userId: this.authService.getUserIdFromToken(), locationId };
    const outcome = await this.savedPlaces.remove(locationId, '');
    const responseCode = codeOf(outcome);
    // If the session has ended during the request, the outcome is dropped: the list stays as it
    // is, nothing is tracked and no message appears.
    if (!stillOpen()) return null;
    if (outcome.is === 'done') {
      // Works on the list as it is now, not as it was before the request, so a load that finished
      // in between isn't undone.
      this.list.change((all) => all.filter(({ id }) => id !== locationId));
      // The user service is told as well, since the list here belongs to this component.
      this.userService.hideLocation(locationId);
      this.track('success', body);
      return null;
    }
    // Has its own text because trying again wouldn't help: the appointment has to be changed
    // first.
    if (responseCode === RESPONSE_CODE.CANT_REMOVE) {
      this.track('error - active appointment', body);
      return {
        header: 'You have an active appointment tied to this address.',
        message:
          'Before removing this address, go to your appointment page and change the address of the appointment.',
      };
    }
    const message = 'Something went sideways while removing your location. Please try again!';
    // Any other code gets the general text under a header and returns before the tracking. Without
    // a code, the failure is tracked and reasonFor has a say in the message.
    if (responseCode) return { header: 'Uh oh.', message };
    this.track('error', body);
    return reasonFor(outcome, { message: `Uh oh. ${message}` });
  }

  protected async load(): Promise<void> {
    // With a list on the page, an error may be about a refused removal, so a reload doesn't clear
    // it.
    if (!this.locations()) this.error.set(null);
    const isLoaded = await this.list.load(async () => {
      const reply = await answerOf(this.userService.getAllLocations(''));
      // A missing reply is passed on as it is and counts as a failure, whereas a reply without
      // locations becomes an empty list, for which the template says that nothing is saved yet.
      return reply && (reply.locations ?? []);
    });
    // A failed reload stays silent when an older list can still be shown.
    if (!isLoaded && !this.locations()) this.error.set(notLoaded);
  }

  /**
   * Every label is sent under the same event type, with removeLocation passed as a reference, not
   * called.
   */
  private track(label: string, body: object): void {
    this.eventTrackingService.trackEvent(
      accountEvent(USER_EVENT_TYPE.REMOVE_LOCATION, label, this.userService.removeLocation, body),
    );
  }
}
