import { inject, Service } from '@angular/core';
import type { OrgScope } from '../records/org-scope';
import { isCarAsEntered, withPlainMarks } from '../records/same-car';
import type { Vehicle } from '../records/vehicle';
import { AskOnce } from '../requests/ask-once';
import { done, failed, findAdded, Outcome } from '../requests/outcome';
import { isDone, replyOf } from '../requests/reply-of';
import { withPatience } from '../../platform/patience';
import { UserService } from './user.service';

const GARAGE = 'your vehicles';

type Owner = OrgScope & { readonly userId?: number };

/** Adds vehicles to a user's garage, moves them to other users and removes them. */
@Service()
export class SavedVehicles {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);

  /**
   * Returns the saved vehicle. A fleet passes the vehicles that it had before (`known`), and the `owner` in whose list
   * the new one will be.
   */
  async add(
    vehicle: Vehicle,
    component: string,
    known = this.userService.user().vehicles,
    owner?: Owner,
  ): Promise<Outcome<Vehicle>> {
    const former = known?.flatMap(({ id }) => id ?? []) ?? [];
    const look = async () =>
      findAdded(
        await this.vehiclesOf(owner, component),
        former,
        (one) => isCarAsEntered(one, vehicle),
        (added) => ({ vehicle: added }),
      );
    const outcome = await this.askOnce.ask<{ readonly vehicle?: Vehicle; readonly vehicleId?: number }>({
      what: 'your request to add the vehicle',
      place: GARAGE,
      record: 'new vehicle',
      // Another tab or a colleague may have added it since the page knew the list.
      before: async () => {
        const found = await withPatience(look());
        return found?.is === 'done' ? found : null;
      },
      send: () => this.userService.addVehicle(vehicle, component),
      look,
      isCostly: true,
    });
    if (outcome.is !== 'done') return outcome;
    // The reply may contain only the id.
    const { vehicle: saved, vehicleId = saved?.id } = outcome.answer;
    return done({ ...withPlainMarks(vehicle), ...saved, id: vehicleId });
  }

  /** Moves vehicles to another user, or to a hub. The outcome is `done` only if all of them have arrived. */
  move(
    vehicles: readonly Vehicle[],
    to: OrgScope & { readonly userId: number },
    component: string,
  ): Promise<Outcome> {
    const vehicleIds = vehicles.flatMap(({ id }) => id ?? []);
    const { userId, organizationId, regionId, hubId } = to;
    const owner = hubId ? { organizationId, regionId, hubId } : { userId };
    return this.askOnce.ask({
      what: 'your assignment',
      place: "your fleet's vehicles",
      send: () => this.userService.transferVehicle({ ...to, vehicleIds }, component),
      look: async () => {
        // A master's list contains the vehicles of all employees.
        const there = (await this.vehiclesOf(owner, component))?.filter(
          (one) => hubId || one.userId === userId,
        );
        if (!there) return null;
        return vehicleIds.every((id) => there.some((one) => one.id === id)) ? done({}) : failed();
      },
    });
  }

  remove(body: { readonly vehicleId: number }) {
    return this.askOnce.remove({
      what: 'your request to remove the vehicle',
      place: GARAGE,
      // A change that arrived after the removal would restore the vehicle.
      record: `vehicle ${body.vehicleId}`,
      send: () => this.userService.removeVehicle(body),
      isGone: async () => {
        const reply = await replyOf(this.userService.fetchVehicle(body));
        // The backend still has a removed vehicle, marked as inactive, so that it can be restored.
        return isDone(reply) ? !reply.vehicle || !!reply.vehicle.inactive : null;
      },
    });
  }

  private async vehiclesOf(owner: Owner | undefined, component: string): Promise<readonly Vehicle[] | null> {
    const reply = await replyOf(this.userService.getVehicles(component, owner));
    return isDone(reply) ? (reply.vehicles ?? []) : null;
  }
}
