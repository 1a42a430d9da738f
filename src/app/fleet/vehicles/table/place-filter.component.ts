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
    @for (kind of kinds; track kind.key) {
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ kind.name }}</mat-label>
        <mat-select
          multiple
          [placeholder]="'Select ' + kind.name"
          [value]="filter()[kind.key]"
          (valueChange)="choose(kind.key, $event)"
        >
          @for (place of places()[kind.key]; track place.id) {
            <mat-option [value]="place.id">{{ place.name }}</mat-option>
          }
        </mat-select>
      </mat-form-field>
    }
  `,
  host: { class: 'form-row' },
})
export class PlaceFilterComponent {
  readonly places = input.required<OrganizationDetails>();
  readonly filter = model.required<VehicleFilter>();

  protected readonly kinds = [
    { key: 'regions', name: 'Region' },
    { key: 'hubs', name: 'Hub' },
  ] as const;

  protected choose(kind: 'regions' | 'hubs', ids: readonly number[]): void {
    this.filter.update((filter) => ({ ...filter, [kind]: ids }));
  }
}
