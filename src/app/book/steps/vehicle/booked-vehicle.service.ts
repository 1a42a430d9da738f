import { inject, Injectable } from '@angular/core';
import type { Vehicle } from '../../../core/records/vehicle';
import { GarageService } from '../../../shared/vehicle/garage.service';
import { mileageOf } from '../../../shared/vehicle/vehicle-mileage';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingAnswers } from '../../stored/booking-answers';
import { confirmRestart } from '../../pages/restart-warning';
import { JobRequestService } from '../../cart/job-request.service';

/** Chooses and changes the vehicle that a booking is for. Every booking page provides its own instance. */
@Injectable()
export class BookedVehicleService {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly answers = inject(BookingAnswers);
  private readonly modal = inject(VidadiModalService);
  private readonly garage = inject(GarageService);

  /**
   * Puts this vehicle into the cart. The services and prices there belong to the former vehicle, so the customer has to
   * agree to lose them. Answers whether the vehicle was changed. `answers` is what the customer has said about the new
   * vehicle.
   */
  async choose(vehicle: Vehicle, answers: Vehicle = {}): Promise<boolean> {
    const former = this.cart.jobRequest().vehicle;
    const isOther = !!former.id && former.id !== vehicle.id;
    if (isOther && this.cart.checkedServices().length > 0) {
      if (!(await confirmRestart(this.modal, 'vehicle'))) {
        // The new object makes components that already show the other vehicle show this one again.
        this.cart.setVehicle({ ...former });
        return false;
      }
      await this.flow.restart();
    }
    if (former.id === vehicle.id) {
      this.renew(vehicle);
      return true;
    }
    this.answers.vehicleAnswers.set(answers);
    this.cart.setVehicle(vehicle);
    return true;
  }

  /**
   * Replaces the record of the booked vehicle by another record of the same vehicle. What the customer has said about
   * it stays.
   */
  renew(vehicle: Vehicle, { id, mileage } = this.cart.jobRequest().vehicle): void {
    const isOlder = (mileageOf(vehicle) ?? 0) < (mileageOf({ mileage }) ?? 0);
    this.answers.moveAnswers(id, vehicle.id);
    this.cart.setVehicle({ ...vehicle, ...this.answers.vehicleAnswers(), ...(isOlder && { mileage }) });
  }

  /**
   * Stores what the customer says about the vehicle while choosing a service. The vehicle's own record is changed with
   * the booking.
   */
  describe(answers: Vehicle): void {
    this.answers.vehicleAnswers.update((others) => ({ ...others, ...answers }));
    this.cart.setVehicle({ ...this.cart.jobRequest().vehicle, ...answers });
  }

  /** Lets a customer add a vehicle, and puts it into the cart. Answers whether the customer has added one. */
  async openAddVehicleModal(data?: Vehicle): Promise<boolean> {
    const dialog = await this.modal.load(() => import('../../../shared/vehicle/add-vehicle-dialog'));
    const vehicle = await dialog?.openAddVehicleDialog(
      this.modal,
      (chosen) => this.garage.save(chosen, 'dynamic-flow'),
      { data, intentToBookServices: this.answers.isSingleService() },
    );
    return !!vehicle && this.choose(vehicle);
  }
}
