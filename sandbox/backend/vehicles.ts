/*
 * Keeps the vehicles of users and fleets: lists, looks up, adds, changes, transfers and removes
 * them. A look-up sorts the wanted vehicles into saved and unsaved ones, and either replies with
 * the results or streams them over a websocket after the reply. Changes to saved vehicles pass
 * through `seen`, which applies the same visibility test as the lists. Removing only marks a
 * vehicle as inactive, so a record outlives its removal.
 */
import { setTimeout } from 'node:timers/promises';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import type { Vehicle } from '../../src/app/core/records/vehicle.ts';
import type { VehicleLookups } from '../outside/vehicle-lookups.ts';
import type { Saved } from '../table.ts';
import { now } from './dates.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';
import { identify } from './vehicle-catalog.ts';

interface LookUp {
  readonly vehicles: readonly Vehicle[];
  /** Names the subscription that gets the results. */
  readonly socketEventIdentifier?: string;
}

/**
 * If the wanted vehicle has a VIN, that alone decides. Otherwise plate and state must both match,
 * as two states can issue the same plate.
 */
const isSame = (one: Vehicle) => (other: Vehicle) =>
  one.vin ? one.vin === other.vin : one.license === other.license && one.state === other.state;

function lookUp({ vehicles: wanted, socketEventIdentifier }: LookUp, { records, world, user }: UserCall) {
  // This search covers all saved vehicles, also inactive ones and those of other users. What the
  // user may see is decided next.
  const found = wanted.map((one) => ({ one, saved: records.vehicles.find(isSame(one)) }));
  const isSeen = records.isSeenBy(user, {});
  const saved = found.flatMap((result) => result.saved ?? []).filter(isSeen);
  // A vehicle saved by someone whose records the user can't see is treated as if it were not
  // saved.
  const others = found.filter((result) => !result.saved || !isSeen(result.saved)).map(({ one }) => one);

  const isStreamed = !!socketEventIdentifier && wanted.length > 0;
  // The reply does not wait for the stream, hence `void`. With an identifier but no vehicles there
  // is nothing to stream, so the subscription is finished at once.
  if (isStreamed) void stream(world.lookups, socketEventIdentifier, wanted);
  else if (socketEventIdentifier) world.lookups.finish(socketEventIdentifier);
  return done({
    // These results are sent over the websocket.
    vehicles: isStreamed ? [] : others.flatMap((one) => identify(one) ?? []),
    existingVehicles: saved.filter(({ userId }) => userId === user.id),
    existingFleetVehicles: saved.filter(({ userId }) => userId !== user.id),
    failedLookupVehicles: others.filter((one) => !identify(one)),
  });
}

/**
 * Sends the results of a look-up one after the other, in random order. A vehicle whose plate or VIN begins with "LOST"
 * breaks the connection.
 */
async function stream(
  lookups: VehicleLookups,
  identifier: string,
  wanted: readonly Vehicle[],
): Promise<void> {
  // Each vehicle draws its random place once before sorting, so that the comparisons agree with
  // each other.
  const results = wanted.map((one) => ({ one, place: Math.random() })).sort((a, b) => a.place - b.place);
  for (const [index, { one }] of results.entries()) {
    // Waits 20 ms before results 0, 25, 50 and so on, so 60 vehicles take three pauses. The pause
    // before the first result also lets `lookUp` return before anything is reported.
    if (index % 25 === 0) await setTimeout(20);
    // The VIN is tested only if there is no plate. The return skips the remaining results and also
    // `finish`.
    if (/^lost/i.test(one.license ?? one.vin ?? '')) return lookups.lose(identifier);
    const vehicle = identify(one);
    // An unidentified vehicle is sent back as it was asked for, so that the client can tell which
    // one failed.
    lookups.report(identifier, { vehicle: vehicle ?? one, success: !!vehicle });
  }
  lookups.finish(identifier);
}

/**
 * The user's region and hub are only defaults, which the vehicle's own fields replace. `inactive`
 * and `updateDate` come last and are set whatever the client sends.
 */
function add(vehicle: Vehicle, { records, user }: UserCall): Saved<Vehicle> {
  const { organizationId, regionId, hubId } = user;
  const place = { organizationId, regionId, hubId };
  return records.vehicles.add({ userId: user.id, ...place, ...vehicle, inactive: false, updateDate: now() });
}

/**
 * Adding has no way to fail here, so the list of failed vehicles is always empty.
 */
const addAll = ({ vehicles }: { vehicles: readonly Vehicle[] }, call: UserCall) =>
  done({ vehicles: vehicles.map((vehicle) => add(vehicle, call)), failedVehicles: [] });

/** Returns a vehicle if the user may change it. */
function seen(vehicleId: number, { records, user }: UserCall): Saved<Vehicle> | undefined {
  const vehicle = records.vehicles.get(vehicleId);
  return vehicle && records.isSeenBy(user, {})(vehicle) ? vehicle : undefined;
}

const notYours = () => refused('ACCESS_DENIED', 'This is not one of your vehicles.');

function update(vehicle: Saved<Vehicle>, call: UserCall) {
  if (!seen(vehicle.id, call)) return notYours();
  // The same time is saved and returned, so the client's `fetchDate` equals the record's
  // `updateDate`.
  const fetchDate = now();
  call.records.vehicles.change(vehicle.id, { ...vehicle, updateDate: fetchDate });
  return done({ fetchDate });
}

export const vehicles: Operations = {
  '/user/getvehicles': forUser((scope: OrgScope, { records, user }) => {
    // Inactive vehicles are left out of this list, although `seen` still finds them by id.
    const isSeen = records.isSeenBy(user, scope);
    return done({ vehicles: records.vehicles.filter((vehicle) => isSeen(vehicle) && !vehicle.inactive) });
  }),

  '/user/fetchvehicle': forUser(({ vehicleId }: { vehicleId: number }, call) =>
    done({ vehicle: seen(vehicleId, call) }),
  ),

  '/user/lookupvehicles': forUser(lookUp),

  '/user/newvehicle': forClient((vehicle: Vehicle, { records }) =>
    done({ vehicle: records.vehicles.add({ ...vehicle, inactive: false, updateDate: now() }) }),
  ),
  '/user/addvehicle': forUser((vehicle: Vehicle, call) => {
    const added = add(vehicle, call);
    return done({ vehicleId: added.id, vehicle: added });
  }),
  '/user/addvehicles': forUser(addAll),
  '/user/importvehicles': forUser(addAll),

  '/user/updatevehicle': forUser(update),
  '/user/updatevehiclestatus': forUser(update),

  '/user/transfervehicles': forUser(
    (
      { userId, vehicleIds, ...place }: OrgScope & { userId: number; vehicleIds: readonly number[] },
      call,
    ) => {
      // All ids are checked before the first change. A single vehicle that the user can't see
      // refuses the whole transfer, and none is moved.
      const moved = vehicleIds.map((id) => seen(id, call));
      if (moved.includes(undefined)) return notYours();
      for (const id of vehicleIds) call.records.vehicles.change(id, { userId, ...place });
      return done();
    },
  ),

  '/user/removevehicle': forUser(({ vehicleId }: { vehicleId: number }, call) => {
    if (!seen(vehicleId, call)) return notYours();
    // An open job still refers to its vehicle, so the vehicle has to stay active until then.
    if (call.records.isBooked((job) => job.vehicleId === vehicleId)) {
      return refused('CANT_REMOVE', 'There is an open appointment for this vehicle.');
    }
    // A later look-up finds the vehicle again, so that it can be restored.
    call.records.vehicles.change(vehicleId, { inactive: true });
    return done();
  }),
};
