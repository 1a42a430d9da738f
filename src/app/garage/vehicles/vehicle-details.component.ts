/*
 * Turns the vehicle it is given into rows of names and values; vehicleDetails decides which
 * details appear and in what order, so one without a value gets no row.
 */
import { Component, computed, input } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { vehicleDetails } from './vehicle-details';
import { FormattedTextDirective } from '../../shared/widgets/formatted-text.directive';

/** Shows what is known about a vehicle, down to its height. */
@Component({
  selector: 'app-vehicle-details',
  imports: [FormattedTextDirective],
  template: `
    <dl class="card">
      @for (detail of details(); track detail.key) {
        <div>
          <dt>{{ detail.key }}</dt>
          <dd [appFormattedText]="detail.value"></dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './vehicle-details.component.scss',
})
export class VehicleDetailsComponent {
  readonly vehicle = input.required<Vehicle>();

  /**
   * Runs again when the input holds another vehicle object, not when the present one is changed in
   * place.
   */
  protected readonly details = computed(() => vehicleDetails(this.vehicle()));
}
