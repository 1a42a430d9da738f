import { Component, input, model } from '@angular/core';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import type { OrganizationDetails } from '../../../core/records/user-role';
import type { VehicleFilter } from '../records/vehicle-filter';

/** Narrows an organisation's vehicles down to some of its regions and hubs. */
@Component({
  selector: 'app-place-filter',
  imports: [MatFormField, MatLabel, MatOption, MatSelect],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>Region</mat-label>
      <mat-select
        multiple
        placeholder="Select Region"
        [value]="filter().regions"
        (valueChange)="change({ regions: $event })"
      >
        @for (region of places().regions; track region.id) {
          <mat-option [value]="region.id">{{ region.name }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>Hub</mat-label>
      <mat-select
        multiple
        placeholder="Select Hub"
        [value]="filter().hubs"
        (valueChange)="change({ hubs: $event })"
      >
        @for (hub of places().hubs; track hub.id) {
          <mat-option [value]="hub.id">{{ hub.name }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
  host: { class: 'form-row' },
})
export class PlaceFilterComponent {
  readonly places = input.required<OrganizationDetails>();
  readonly filter = model.required<VehicleFilter>();

  protected change(change: Partial<VehicleFilter>): void {
    this.filter.update((filter) => ({ ...filter, ...change }));
  }
}
