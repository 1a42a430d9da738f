/*
 * Shows the location from the cart and, while the card is being edited, a selector that starts
 * from the same location. A location reaches the booking in two ways: save() takes it from the
 * selector and puts it into the cart, while add() leaves that to the dialog for new locations.
 * Both end in finish(), which closes the card and tells the page, because SummaryComponent then
 * has to check whether the chosen time is still possible.
 */
import { Component, computed, inject, output, viewChild } from '@angular/core';
import { faHouse } from '@fortawesome/free-solid-svg-icons/faHouse';
import { UserService } from '../../../core/user/user.service';
import { isSameLocation } from '../../../shared/location/location-details';
import { LocationSelectorComponent } from '../../../shared/location/location-selector.component';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { copyIntoPick } from '../form-pick';
import { NewLocationService } from '../location/new-location.service';
import { SummaryCardComponent } from './summary-card.component';

/** Shows where the technician finds the car and its keys, and lets the customer change that. */
@Component({
  selector: 'app-location-summary',
  imports: [LocationSelectorComponent, SummaryCardComponent],
  template: `
    <app-summary-card #card heading="Location" [icon]="icons.location" step="location" (save)="save()">
      @if (card.editing()) {
        <app-location-selector
          [userLocations]="user().locations ?? []"
          [data]="location()"
          (addLocation)="add()"
        />
      } @else {
        <dl id="locationSummary" class="facts">
          <div>
            <dt>Address:</dt>
            <dd id="addressSummary">
              {{ location().address }} {{ location().city }}, {{ location().state }}
            </dd>
          </div>
          <div>
            <dt>Location Type:</dt>
            <dd id="locationTypeSummary">{{ location().label }}</dd>
          </div>
          <div>
            <dt>Location Details:</dt>
            <dd id="locationDetailsSummary">{{ location().type }}</dd>
          </div>
          <div>
            <dt>Notes:</dt>
            <dd id="notesSummary">{{ location().notes }}</dd>
          </div>
          <div>
            <dt>Key Handoff & Contact Information:</dt>
            <dd id="keyHandoffSummary">{{ location().keyDetails }}</dd>
          </div>
        </dl>
      }
    </app-summary-card>
  `,
  styleUrl: './summary-facts.scss',
})
export class LocationSummaryComponent {
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly newLocationService = inject(NewLocationService);
  protected readonly user = inject(UserService).user;
  readonly card = viewChild.required(SummaryCardComponent);
  private readonly selector = viewChild(LocationSelectorComponent);

  /** The booking has another location now, or the same with other details. */
  readonly locationChanged = output();

  protected readonly location = computed(() => this.cart.jobRequest().location);
  protected readonly icons = { location: faHouse };

  constructor() {
    // Offers what the open selector shows as the pick for this step. It gives null when the editor
    // is closed or shows the same location as the cart, so opening the editor without changing a
    // thing doesn't count as a pick. SummaryComponent relies on such picks to decide which editors
    // to save when the customer leaves.
    copyIntoPick('location', () => {
      const shown = this.selector()?.location();
      return shown && !isSameLocation(shown, this.location()) ? shown : null;
    });
  }

  /**
   * False means that the selector gave no location, be it incomplete or not on the page. Cart,
   * pick and card then stay untouched, so the customer can go on editing.
   */
  save(): boolean {
    const location = this.selector()?.complete();
    if (!location) return false;
    // The cart takes the location before finish() reports the change, because the check of the
    // time starts right in that event.
    this.cart.setLocation(location);
    this.answers.settle('location');
    this.finish();
    return true;
  }

  protected async add(): Promise<void> {
    // A dialog that ends without a result leaves the editor open, with no event. After a success
    // there is no setLocation here, unlike in save().
    if (await this.newLocationService.openAddLocationModal()) this.finish();
  }

  private finish(): void {
    this.card().close();
    this.locationChanged.emit();
  }
}
