import { inject, Injectable } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { GarageService } from '../../shared/vehicle/garage.service';
import { mileageOf } from '../../shared/vehicle/vehicle-mileage';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { BookingFlow } from '../flow/booking-flow';
import { BookingAnswers } from '../flow/booking-answers';
import { confirmRestart } from '../flow/restart-warning';
import { JobRequestService } from '../job-request.service';

/** The vehicle that a booking is for. Every booking page provides it. */
@Injectable()
export class BookedVehicleService {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly answers = inject(BookingAnswers);
  private readonly modal = inject(VidadiModalService);
  private readonly garage = inject(GarageService);

  /**
   * Books for this vehicle. The services and prices in the cart are for the former one, so the customer has to agree to
   * lose them. Answers whether the vehicle was changed. `answers` is what the customer has said about the new one.
   */
  async choose(vehicle: Vehicle, answers: Vehicle = {}): Promise<boolean> {
    const former = this.cart.jobRequest().vehicle;
    const isOther = !!former.id && former.id !== vehicle.id;
    if (isOther && this.cart.checkedServices().length > 0) {
      if (!(await confirmRestart(this.modal, 'vehicle'))) {
        // A new object makes components that already show the other vehicle return to this one.
        this.cart.setVehicle({ ...former });
        return false;
      }
      this.flow.restart();
    }
    if (former.id === vehicle.id) {
      this.renew(vehicle);
      return true;
    }
    this.answers.vehicleAnswers.set(answers);
    this.cart.setVehicle(vehicle);
    return true;
  }

  /** Replaces the booked vehicle's record by another one of the same vehicle. What the customer has said about it stays. */
  renew(vehicle: Vehicle, { id, mileage } = this.cart.jobRequest().vehicle): void {
    const isOlder = (mileageOf(vehicle) ?? 0) < (mileageOf({ mileage }) ?? 0);
    this.answers.moveAnswers(id, vehicle.id);
    this.cart.setVehicle({ ...vehicle, ...this.answers.vehicleAnswers(), ...(isOlder && { mileage }) });
  }

  /** Takes what the customer says about the vehicle along with a service. The vehicle's own record gets it with the booking. */
  describe(answers: Vehicle): void {
    this.answers.vehicleAnswers.update((others) => ({ ...others, ...answers }));
    this.cart.setVehicle({ ...this.cart.jobRequest().vehicle, ...answers });
  }

  /** Lets a customer add a vehicle and book for it. Answers whether that happened. */
  async openAddVehicleModal(data?: Vehicle): Promise<boolean> {
    const dialog = await this.modal.load(() => import('../../shared/vehicle/add-vehicle-dialog'));
    const vehicle = await dialog?.openAddVehicleDialog(
      this.modal,
      (chosen) => this.garage.save(chosen, 'dynamic-flow'),
      { data, intentToBookServices: this.answers.isSingleService() },
    );
    return !!vehicle && this.choose(vehicle);
  }
}
