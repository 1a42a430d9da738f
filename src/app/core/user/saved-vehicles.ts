import { inject, Service } from '@angular/core';
import type { OrgScope } from '../records/org-scope';
import { isCarAsEntered, withPlainMarks } from '../records/same-car';
import type { Vehicle } from '../records/vehicle';
import { AskOnce } from '../requests/ask-once';
import { done, failed, findAdded, Outcome } from '../requests/outcome';
import { isDone, replyOf } from '../requests/reply-of';
import { UserService } from './user.service';

const GARAGE = 'your vehicles';

type Owner = OrgScope & { readonly userId?: number };

/** Puts vehicles among a user's own, gives them to others and takes them away. */
@Service()
export class SavedVehicles {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);

  /**
   * Answers the saved vehicle. A fleet names those that it had before, and whose they are among which the new one will
   * be.
   */
  async add(
    vehicle: Vehicle,
    component: string,
    known = this.userService.user().vehicles,
    owner?: Owner,
  ): Promise<Outcome<Vehicle>> {
    const former = known?.flatMap(({ id }) => id ?? []) ?? [];
    const outcome = await this.askOnce.ask<{ readonly vehicle?: Vehicle; readonly vehicleId?: number }>({
      what: 'your request to add the vehicle',
      place: GARAGE,
      send: () => this.userService.addVehicle(vehicle, component),
      look: async () =>
        findAdded(
          await this.vehiclesOf(owner, component),
          former,
          (one) => isCarAsEntered(one, vehicle),
          (added) => ({ vehicle: added }),
        ),
    });
    if (outcome.is !== 'done') return outcome;
    // The reply may contain no more than the id.
    const { vehicle: saved, vehicleId = saved?.id } = outcome.answer;
    return done({ ...withPlainMarks(vehicle), ...saved, id: vehicleId });
  }

  /** Gives vehicles to somebody, or to a hub. Done only when all of them are there. */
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
        // A master's list has those of all employees.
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
      send: () => this.userService.removeVehicle(body),
      isGone: async () => {
        const reply = await replyOf(this.userService.fetchVehicle(body));
        // A removed vehicle is kept, so that it can be taken back.
        return isDone(reply) ? !reply.vehicle || !!reply.vehicle.inactive : null;
      },
    });
  }

  private async vehiclesOf(owner: Owner | undefined, component: string): Promise<readonly Vehicle[] | null> {
    const reply = await replyOf(this.userService.getVehicles(component, owner));
    return isDone(reply) ? (reply.vehicles ?? []) : null;
  }
}
