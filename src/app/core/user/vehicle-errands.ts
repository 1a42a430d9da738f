import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../constants/response-code';
import type { OrgScope } from '../records/org-scope';
import type { Vehicle } from '../records/vehicle';
import { Errands } from '../requests/errands';
import { isDone, replyOf } from '../requests/reply-of';
import { UserService } from './user.service';

/** Puts vehicles among a user's own and takes them away: each only once, also when the reply gets lost. */
@Service()
export class VehicleErrands {
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);

  /** A fleet names those that it had before, and whose they are among which the new one will be. */
  add(
    vehicle: Vehicle,
    component: string,
    known = this.userService.getCurrentUserData().vehicles,
    owner?: OrgScope & { readonly userId?: number },
  ) {
    const former = new Set(known?.map(({ id }) => id));
    const isAdded = (one: Vehicle) => !former.has(one.id) && isSameCar(one, vehicle);
    return this.errands.run({
      name: `add vehicle ${JSON.stringify(vehicle)}`,
      send: () => this.userService.addVehicle(vehicle, component),
      find: async () => {
        const reply = await replyOf(this.userService.getVehicles(component, owner));
        if (!isDone(reply)) return {};
        const added = reply.vehicles?.find(isAdded);
        return added
          ? { responseCode: RESPONSE_CODE.SUCCESS, vehicle: added, vehicleId: added.id ?? 0 }
          : null;
      },
    });
  }

  remove(body: { readonly vehicleId: number }) {
    return this.errands.run({
      name: `remove vehicle ${body.vehicleId}`,
      send: () => this.userService.removeVehicle(body),
      find: async () => {
        const reply = await replyOf(this.userService.fetchVehicle(body));
        if (!isDone(reply)) return {};
        // A removed vehicle is kept, so that it can be taken back.
        const isRemoved = !reply.vehicle || reply.vehicle.inactive;
        return isRemoved ? { responseCode: RESPONSE_CODE.SUCCESS } : null;
      },
    });
  }
}

const identity = ['vin', 'license', 'year', 'make', 'model'] as const;
const textOf = (value: unknown) => String(value ?? '').toLowerCase();

/** The backend may know more of it than the customer told. */
const isSameCar = (one: Vehicle, told: Vehicle) =>
  identity.every((field) => !told[field] || textOf(one[field]) === textOf(told[field]));
