import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../constants/response-code';
import type { OrgScope } from '../records/org-scope';
import type { Vehicle } from '../records/vehicle';
import type { ApiResponse } from '../requests/api-response';
import { Errands, findNew } from '../requests/errands';
import { isDone, replyOf } from '../requests/reply-of';
import { fingerprint } from '../requests/sent-errands';
import { UserService } from './user.service';

const GARAGE = 'your vehicles';

type Owner = OrgScope & { readonly userId?: number };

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
    owner?: Owner,
  ) {
    return this.errands.run({
      subject: `add vehicle ${carMark(vehicle)}`,
      wish: null,
      place: GARAGE,
      former: () => known?.flatMap(({ id }) => id ?? []) ?? [],
      send: () => this.userService.addVehicle(vehicle, component),
      find: async ({ former }) => {
        const reply = await replyOf(this.userService.getVehicles(component, owner));
        return findNew(
          isDone(reply) ? (reply.vehicles ?? []) : null,
          former,
          (one) => isSameCar(one, vehicle),
          (added) => ({ responseCode: RESPONSE_CODE.SUCCESS, vehicle: added, vehicleId: added.id ?? 0 }),
        );
      },
    });
  }

  /** Gives vehicles to somebody, or to a hub. Done only when all of them are there. */
  async move(vehicles: readonly Vehicle[], to: OrgScope & { readonly userId: number }, component: string) {
    const vehicleIds = vehicles.flatMap(({ id }) => id ?? []);
    const { userId, organizationId, regionId, hubId } = to;
    const owner = hubId ? { organizationId, regionId, hubId } : { userId };
    const areWith = async (wanted: Owner): Promise<Partial<ApiResponse> | null> => {
      const reply = await replyOf(this.userService.getVehicles(component, wanted));
      if (!isDone(reply)) return {};
      // A master's list has those of all employees.
      const there = reply.vehicles?.filter((one) => !wanted.userId || one.userId === wanted.userId) ?? [];
      return vehicleIds.every((id) => there.some((one) => one.id === id))
        ? { responseCode: RESPONSE_CODE.SUCCESS }
        : null;
    };
    const reply = await this.errands.run<ApiResponse, Owner>({
      subject: `move vehicles ${vehicleIds.join()}`,
      wish: owner,
      place: "your fleet's vehicles",
      send: () => this.userService.transferVehicle({ ...to, vehicleIds }, component),
      find: ({ wish }) => areWith(wish),
    });
    // Some of them may have stayed.
    return reply.responseCode === RESPONSE_CODE.PARTIAL_SUCCESS ? ((await areWith(owner)) ?? reply) : reply;
  }

  remove(body: { readonly vehicleId: number }) {
    return this.errands.remove({
      subject: `remove vehicle ${body.vehicleId}`,
      place: GARAGE,
      send: () => this.userService.removeVehicle(body),
      isGone: async () => {
        const reply = await replyOf(this.userService.fetchVehicle(body));
        // A removed vehicle is kept, so that it can be taken back.
        return isDone(reply) ? !reply.vehicle || !!reply.vehicle.inactive : null;
      },
    });
  }
}

const identity = ['vin', 'license', 'year', 'make', 'model'] as const;
const textOf = (value: unknown) => String(value ?? '').toLowerCase();

export const carMark = (vehicle: Vehicle) =>
  fingerprint(identity.map((field) => textOf(vehicle[field])).join());

/** The backend may know more of it than the customer told. */
export const isSameCar = (one: Vehicle, told: Vehicle) =>
  identity.every((field) => !told[field] || textOf(one[field]) === textOf(told[field]));
