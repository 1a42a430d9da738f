import { afterNextRender, Component, computed, inject, viewChild } from '@angular/core';
import type { Vehicle } from '../../../core/records/vehicle';
import { UserService } from '../../../core/user/user.service';
import { MileageUpdateService } from '../../../shared/vehicle/mileage-update.service';
import { VehicleSelectorSearchComponent } from '../../../shared/vehicle/vehicle-selector-search.component';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepOutcome } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { BookedVehicleService } from './booked-vehicle.service';
import { LinkVehicleNoticeComponent } from './link-vehicle-notice.component';
import { LinkVehicleService } from './link-vehicle.service';

/** The step that asks for the vehicle if the customer has saved vehicles. Only "Next" changes the booking. */
@Component({
  selector: 'app-vehicle-selector',
  imports: [LinkVehicleNoticeComponent, VehicleSelectorSearchComponent],
  template: `
    <app-link-vehicle-notice />
    <app-vehicle-selector-search
      hideMileage
      [userVehicles]="vehicles()"
      [data]="chosen()"
      (dataChange)="picked.set({ id: $event.id })"
      (addVehicle)="openAddVehicleModal()"
    />
  `,
  host: { class: 'stack' },
})
export class VehicleSelectorComponent extends BookingStep {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly mileageUpdate = inject(MileageUpdateService);
  private readonly search = viewChild.required(VehicleSelectorSearchComponent);
  private readonly user = inject(UserService).user;
  private readonly link = inject(LinkVehicleService);

  protected readonly vehicles = computed(() =>
    [...(this.user().vehicles ?? [])].sort((one, other) => dateOf(other).localeCompare(dateOf(one))),
  );
  protected readonly picked = inject(BookingAnswers).picked('vehicle');
  /** Without a pick, this is the vehicle of the booking or, if it has none, the one whose record was changed last. */
  protected readonly chosen = computed<Vehicle>(() => {
    const picked = this.picked();
    const { vehicle: booked } = this.cart.jobRequest();
    // The record of a vehicle from a link may not be among the customer's yet.
    if (picked) return [...this.vehicles(), booked].find(({ id }) => id === picked.id) ?? {};
    return booked.id || this.link.isLookingUp() ? booked : (this.vehicles()[0] ?? {});
  });
  override readonly ready = computed(() => !this.link.isLookingUp() || !!this.chosen().id);

  constructor() {
    super();
    // The customer had begun to describe a vehicle as a visitor, and has signed in since.
    const begun = this.picked() ?? this.cart.jobRequest().vehicle;
    if (begun.id) return;
    this.picked.set(null);
    if (begun.year) afterNextRender(() => void this.openAddVehicleModal(begun));
  }

  override accept(): void {
    const { id } = this.chosen();
    if (id) this.picked.set({ id });
  }

  async complete(): Promise<StepOutcome> {
    if (this.mileageUpdate.isPending() && this.chosen().id) {
      this.search().askForMileage();
      return false;
    }
    if (!this.chosen().id)
      return { header: 'Oops!', message: 'No vehicle is selected. Please select a vehicle.' };
    return this.bookedVehicle.choose(this.chosen());
  }

  protected async openAddVehicleModal(begun?: Vehicle): Promise<void> {
    if (await this.bookedVehicle.openAddVehicleModal(begun)) this.flow.stepDone();
  }
}

const dateOf = ({ updateDate = '' }: Vehicle) => updateDate;
