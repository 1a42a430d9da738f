/*
 * Shows the vehicle from the cart and, while the card is being edited, a search among the
 * customer's vehicles. Choosing one and adding one both go through BookedVehicleService, and the
 * card closes only if that reports success. The card gets no step, so "Cancel" has no pick to
 * clear, and SummaryComponent has nothing to save here when the customer leaves. An open editor
 * still holds up the booking, with a reminder that fits a card without "Save".
 */
import { Component, computed, inject, viewChild } from '@angular/core';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import type { Vehicle } from '../../../core/records/vehicle';
import { UserService } from '../../../core/user/user.service';
import { VehicleDisplayPipe } from '../../../shared/pipes/vehicle-display.pipe';
import { VehicleFactsPipe } from '../../../shared/pipes/vehicle-facts.pipe';
import { VehicleSelectorSearchComponent } from '../../../shared/vehicle/vehicle-selector-search.component';
import { JobRequestService } from '../../cart/job-request.service';
import { BookedVehicleService } from '../vehicle/booked-vehicle.service';
import { SummaryCardComponent } from './summary-card.component';

/**
 * Shows the vehicle of the booking, and lets the customer choose another one. Another vehicle needs other services and
 * prices, so there is no "Save": a choice counts at once.
 */
@Component({
  selector: 'app-vehicle-summary',
  imports: [SummaryCardComponent, VehicleDisplayPipe, VehicleFactsPipe, VehicleSelectorSearchComponent],
  template: `
    <app-summary-card #card heading="Vehicle" [icon]="icons.vehicle" [showSaveButton]="false">
      @if (card.editing()) {
        <app-vehicle-selector-search
          hideMileage
          [userVehicles]="vehicles()"
          [data]="vehicle()"
          (dataChange)="choose($event)"
          (addVehicle)="add()"
        />
      } @else {
        <dl id="vehicleSummary" class="facts">
          <div>
            <dt>Year/Make/Model:</dt>
            <dd id="yearMakeModelSummary">{{ vehicle() | vehicleDisplay }}</dd>
          </div>
          @for (fact of vehicle() | vehicleFacts; track fact.name) {
            <div>
              <dt>{{ fact.label }}</dt>
              <dd [id]="fact.name + 'MakeModelSummary'">{{ fact.value }}</dd>
            </div>
          }
        </dl>
      }
    </app-summary-card>
  `,
  styleUrl: './summary-facts.scss',
})
export class VehicleSummaryComponent {
  private readonly cart = inject(JobRequestService);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly user = inject(UserService).user;
  /**
   * Required, so it can be read only once the view exists. SummaryComponent uses it to find an
   * editor that is still open.
   */
  readonly card = viewChild.required(SummaryCardComponent);

  protected readonly vehicle = computed(() => this.cart.jobRequest().vehicle);
  /**
   * A user without a list of vehicles counts as one with an empty list, which is what the selector
   * gets.
   */
  protected readonly vehicles = computed(() => this.user().vehicles ?? []);
  protected readonly icons = { vehicle: faCar };

  protected async choose(vehicle: Vehicle): Promise<void> {
    // The service is awaited before the card closes. If the choice doesn't go through, the editor
    // stays open, and the customer can pick another vehicle or cancel.
    if (await this.bookedVehicle.choose(vehicle)) this.card().close();
  }

  protected async add(): Promise<void> {
    // The same rule as for a choice: a dialog that ends without a vehicle leaves the editor as it
    // was.
    if (await this.bookedVehicle.openAddVehicleModal()) this.card().close();
  }
}
