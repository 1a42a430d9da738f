import { afterNextRender, Component, computed, inject, linkedSignal, viewChild } from '@angular/core';
import type { Vehicle } from '../../../core/records/vehicle';
import { UserService } from '../../../core/user/user.service';
import { MileageUpdateService } from '../../../shared/vehicle/mileage-update.service';
import { VehicleSelectorSearchComponent } from '../../../shared/vehicle/vehicle-selector-search.component';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepOutcome } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { BookedVehicleService } from './booked-vehicle.service';

/** The step that asks for the vehicle if the customer has saved vehicles. Only "Next" changes the booking. */
@Component({
  selector: 'app-vehicle-selector',
  imports: [VehicleSelectorSearchComponent],
  template: `
    <app-vehicle-selector-search
      hideMileage
      [userVehicles]="vehicles()"
      [(data)]="chosen"
      (addVehicle)="openAddVehicleModal()"
    />
  `,
})
export class VehicleSelectorComponent extends BookingStep {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly mileageUpdate = inject(MileageUpdateService);
  private readonly search = viewChild.required(VehicleSelectorSearchComponent);
  private readonly user = inject(UserService).user;

  protected readonly vehicles = computed(() =>
    [...(this.user().vehicles ?? [])].sort((one, other) => dateOf(other).localeCompare(dateOf(one))),
  );
  private readonly former = inject(BookingAnswers).draftOf<Vehicle>('vehicle');
  /** The vehicle of the booking. If it has none, the vehicle whose record was changed last is proposed. */
  private readonly booked = computed<Vehicle>(() => {
    const { vehicle } = this.cart.jobRequest();
    return vehicle.id ? vehicle : (this.vehicles()[0] ?? {});
  });
  protected readonly chosen = linkedSignal<Vehicle, Vehicle>({
    source: this.booked,
    computation: (booked, previous) => {
      if (previous) return previous.source.id === booked.id ? previous.value : booked;
      return this.vehicles().find(({ id }) => id === this.former?.id) ?? booked;
    },
  });

  constructor() {
    super();
    // The customer had begun to describe a vehicle as a visitor, and has signed in since.
    const begun = this.former ?? this.cart.jobRequest().vehicle;
    if (begun.year && !begun.id) afterNextRender(() => void this.openAddVehicleModal(begun));
  }

  override draft(): Vehicle | undefined {
    const { id } = this.chosen();
    return id === this.booked().id ? undefined : { id };
  }

  async complete(): Promise<StepOutcome> {
    if (this.mileageUpdate.isPending() && this.chosen().id) {
      this.search().askForMileage();
      return false;
    }
    if (!this.chosen().id)
      return { header: 'Oops!', message: 'No vehicle is selected. Please select a vehicle.' };
    if (await this.bookedVehicle.choose(this.chosen())) return true;
    this.chosen.set(this.cart.jobRequest().vehicle);
    return false;
  }

  protected async openAddVehicleModal(begun?: Vehicle): Promise<void> {
    if (await this.bookedVehicle.openAddVehicleModal(begun)) this.flow.stepDone();
  }
}

const dateOf = ({ updateDate = '' }: Vehicle) => updateDate;
