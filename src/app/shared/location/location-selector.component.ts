import { Component, computed, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { disabled, form, FormField, required } from '@angular/forms/signals';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { PARKING_TYPES } from '../../core/constants/places';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Location } from '../../core/records/location';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { RadioFieldComponent } from '../forms/radio-field.component';
import { showErrors } from '../forms/show-errors';
import { locationDetailsOf } from './location-details';
import { bookingFrame } from './location-frame';
import { LocationSelectorDropdownComponent } from './location-selector-dropdown.component';
import { SectionHeadingComponent } from '../widgets/section-heading.component';

const COMPONENT = 'LocationSelectorComponent';

/** Lets a customer choose one of the saved locations and adjust its details for one booking. */
@Component({
  selector: 'app-location-selector',
  imports: [
    FormField,
    LocationSelectorDropdownComponent,
    MatError,
    MatFormField,
    MatInput,
    RadioFieldComponent,
    SectionHeadingComponent,
  ],
  templateUrl: './location-selector.component.html',
  host: { class: 'stack' },
})
export class LocationSelectorComponent {
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly dropdown = viewChild.required(LocationSelectorDropdownComponent);

  readonly userLocations = input<readonly Location[]>([]);
  /** The location to begin with. If it is empty, the first of the saved locations is chosen. */
  readonly data = input<Location>({});
  /** The errors for missing details. */
  readonly errors = input({
    notes: 'You must provide location notes',
    keyDetails: 'You must provide key notes',
  });
  readonly keyPlaceholder = input(bookingFrame.keyPlaceholder);
  /** The name in the event log, if it is not the component's own. */
  readonly loggedAs = input('');
  readonly addLocation = output();
  /** The customer has chosen another location from the list. */
  readonly locationChosen = output();

  /** The saved locations, including the changes that the customer has made here. */
  protected readonly locations = linkedSignal(() => this.userLocations());
  protected readonly chosen = linkedSignal<{ data: Location; saved: readonly Location[] }, Location>({
    source: () => ({ data: this.data(), saved: this.userLocations() }),
    computation: ({ data, saved }, previous) => {
      // If the list loads late, or the host takes what is shown here, the choice and the details stay as they are.
      const shownId = previous?.value.id;
      if (previous && shownId && [previous.source.data.id, shownId].includes(data.id)) return previous.value;
      return isNotEmpty(data) ? data : (saved[0] ?? {});
    },
  });
  protected readonly isChosen = computed(() => isNotEmpty(this.chosen()));

  private readonly details = linkedSignal(() => locationDetailsOf(this.chosen()));
  protected readonly detailsForm = form(this.details, (path) => {
    // The organisation describes its shared locations. Its members can't change these details.
    disabled(path, { when: () => !!this.chosen().shared });
    required(path.type);
    required(path.notes);
    required(path.keyDetails);
  });

  /** The location with its details, as the form shows them. */
  readonly location = computed<Location>(() =>
    this.isChosen() ? { ...this.chosen(), ...this.details() } : {},
  );
  /** Whether both the notes and the key details have been changed. */
  readonly detailsChanged = computed(() => {
    const former = locationDetailsOf(this.chosen());
    const { notes, keyDetails } = this.details();
    return notes !== former.notes && keyDetails !== former.keyDetails;
  });

  protected readonly parkingTypes = PARKING_TYPES.map(({ name }) => name);

  constructor() {
    // Older locations have no parking type. Their error shows from the beginning.
    this.detailsForm.type().markAsTouched();
  }

  /** Returns the location for the booking. If something is missing, the fields show errors, and it returns null. */
  complete(): Location | null {
    if (this.isChosen() && this.detailsForm().valid()) return this.location();
    this.dropdown().touch();
    showErrors(this.detailsForm);
    return null;
  }

  protected choose(location: Location): void {
    const former = this.location();
    this.locations.update((all) => all.map((each) => (each.id === former.id ? former : each)));
    this.chosen.set(location);
    this.locationChosen.emit();
  }

  protected clickAddLocationButton(): void {
    this.trackFormClick('newLocation');
    this.addLocation.emit();
  }

  protected trackFormClick(name: string): void {
    this.eventTrackingService.clickForm(name, this.loggedAs() || COMPONENT);
  }

  protected parkingTypeChanged(name: string): void {
    const choice = this.eventTrackingService.custom(USER_EVENT_TYPE.SELECT_PARKING_TYPE, name);
    this.eventTrackingService.trackClickEvent(this.loggedAs() || 'location-selector', 'click', choice);
  }
}
