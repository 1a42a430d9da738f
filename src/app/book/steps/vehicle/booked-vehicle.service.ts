import { inject, Injectable } from '@angular/core';
import { isSameCar, saidAbout, withSaid } from '../../../core/records/same-car';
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
   * agree to lose them. Returns whether the booking is for this vehicle now.
   */
  async choose(vehicle: Vehicle): Promise<boolean> {
    const former = this.cart.jobRequest().vehicle;
    const isOther = !!former.id && former.id !== vehicle.id;
    if (isOther && this.cart.checkedServices().length > 0) {
      if (!(await confirmRestart(this.modal, 'vehicle'))) {
        this.answers.picked('vehicle').set(null);
        // The new object makes components that already show the other vehicle show this one again.
        this.cart.setVehicle({ ...former });
        return false;
      }
      await this.flow.restart();
    }
    if (former.id === vehicle.id) this.renew(vehicle);
    else this.put(vehicle);
    if (isOther && !isSameCar(vehicle, former)) this.answers.photos.set([]);
    return true;
  }

  /**
   * Replaces the record of the booked vehicle by another record of the same vehicle. What the customer has said about
   * it stays.
   */
  renew(vehicle: Vehicle, former = this.cart.jobRequest().vehicle): void {
    const isOlder = (mileageOf(vehicle) ?? 0) < (mileageOf(former) ?? 0);
    this.answers.moveAnswers(former, vehicle);
    this.put({ ...vehicle, ...(isOlder && { mileage: former.mileage }) });
  }

  /**
   * Stores what the customer says about the vehicle while choosing a service. The vehicle's own record is changed with
   * the booking.
   */
  describe(answers: Vehicle): void {
    const { vehicle } = this.cart.jobRequest();
    this.answers.saidAboutCars.update((cars) => withSaid(cars, vehicle, answers));
    this.cart.setVehicle({ ...vehicle, ...answers });
  }

  private put(vehicle: Vehicle): void {
    this.cart.setVehicle({ ...vehicle, ...saidAbout(this.answers.saidAboutCars(), vehicle) });
    this.answers.picked('vehicle').set(null);
  }

  /** Lets a customer add a vehicle, and puts it into the cart. Returns whether the customer has added one. */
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
