import { inject, Injectable } from '@angular/core';
import { LocationErrands } from '../../core/user/location-errands';
import { UserService } from '../../core/user/user.service';
import { GarageService } from '../../shared/vehicle/garage.service';
import { JobRequestService } from '../job-request.service';
import { BookingPaymentService } from '../payment/booking-payment.service';

const COMPONENT = 'single-service-flow';

/** Somebody signs in half way: what they entered as a visitor goes on as their own. */
@Injectable()
export class KeptBooking {
  private readonly cart = inject(JobRequestService);
  private readonly userService = inject(UserService);
  private readonly locationErrands = inject(LocationErrands);
  private readonly garage = inject(GarageService);
  private readonly payment = inject(BookingPaymentService);

  async takeAlong(): Promise<void> {
    const { vehicle, location } = this.cart.jobRequest();
    const user = this.userService.getCurrentUserData();
    await this.payment.getPaymentMethods();

    if (vehicle.id) {
      const known = user.vehicles?.find(({ vin, license, state }) =>
        vehicle.vin
          ? vin === vehicle.vin
          : !!license && license === vehicle.license && state === vehicle.state,
      );
      const own =
        known ??
        (await this.garage.take({ vehicle: { ...vehicle, userId: user.id }, isNew: true }, COMPONENT));
      this.cart.setVehicle(own ?? {});
    }
    if (location.id) {
      const { id: _, ...address } = location;
      const { address: own } = await this.locationErrands.add(address, COMPONENT);
      // One that could not be kept is asked for again.
      if (own) this.userService.keepLocation(own);
      this.cart.setLocation(own ?? {});
      this.cart.setTimesLocationId(own?.id);
    }
    await this.cart.refreshPrice();
  }
}
