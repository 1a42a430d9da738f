import { booleanAttribute, Component, inject, input, linkedSignal, model, output } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import type { Location } from '../../core/records/location';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { FullAddressPipe } from '../pipes/full-address.pipe';

const COMPONENT = 'LocationSelectorDropdownComponent';

/** The value of the entry for a new location. No saved location has it, since their ids begin at 1. */
const ADD = 0;

/** Lets a customer choose one of the saved locations. */
@Component({
  selector: 'app-location-selector-dropdown',
  imports: [FormField, FullAddressPipe, MatError, MatFormField, MatLabel, MatOption, MatSelect],
  template: `
    <mat-form-field>
      <mat-label>Select Location</mat-label>
      <mat-select
        #list
        placeholder="1200 Pine Street, Seattle, WA 98101"
        [formField]="choice"
        (opened)="trackFormClick('locationSelector')"
        (selectionChange)="choose(list)"
      >
        @if (offersNew()) {
          <mat-option class="add" [value]="add">+ Add Location</mat-option>
        }
        @for (location of userLocations(); track location.id) {
          <mat-option [value]="location.id">{{ location | fullAddress }}</mat-option>
        }
      </mat-select>
      <mat-error>You must select a location</mat-error>
    </mat-form-field>
  `,
  styles: `
    mat-option.add {
      background: var(--mat-sys-surface-container);
    }
  `,
})
export class LocationSelectorDropdownComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly userLocations = input<readonly Location[]>([]);
  /** Shows "+ Add Location" as the first entry of the list. */
  readonly offersNew = input(false, { transform: booleanAttribute });
  /** The chosen location. The record is empty if none is chosen. */
  readonly data = model<Location>({});
  readonly addLocation = output();

  private readonly chosenId = linkedSignal(() => this.data().id ?? null);
  protected readonly choice = form(this.chosenId, (id) => required(id));
  protected readonly add = ADD;

  /** Shows an error if no location is chosen. */
  touch(): void {
    this.choice().markAsTouched();
  }

  protected trackFormClick(name: string): void {
    this.eventTrackingService.clickForm(name, COMPONENT);
  }

  protected choose(list: MatSelect): void {
    const location = this.userLocations().find(({ id }) => id === list.value);
    if (location) return this.data.set(location);

    const { panelOpen } = list;
    list.writeValue(this.data().id ?? null);
    this.chosenId.set(this.data().id ?? null);
    // The arrow keys also change the entry while the list is closed. They must not open the form for a new location.
    if (!panelOpen) return;
    this.trackFormClick('newLocation');
    this.addLocation.emit();
  }
}
