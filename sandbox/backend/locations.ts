/*
 * Checks, stores, shares and removes locations, and tells whether a zip is served. One check of
 * the zip and the address stands before validating, adding and updating; it gives a finished
 * refusal, which the handlers return as it is, or null to go on. Updating and removing also need a
 * location that the user may see.
 */
import type { Location } from '../../src/app/core/records/location.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import type { Saved } from '../table.ts';
import { areaOf, isPartlyServed, isServedByFixaroo, isServedByRavevav } from './areas.ts';
import { now } from './dates.ts';
import type { Call, Operations } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';

/** Returns why an address is refused, or null. A customer may insist on an address that nobody knows. */
function objection({ address, zip, override }: Location) {
  const { market, state } = areaOf(zip);
  // The zip is checked first, so insisting on an address does not help in an area without a
  // market. The state goes along with the refusal, so the client still learns it.
  if (!market) return { ...refused('NOT_IN_SERVICE_AREA', 'We are not in this area yet.'), state };
  // A zip without an address passes, which lets the client ask about an area before the address is
  // known.
  if (!address || override) return null;
  // "1 Elm" has five characters and passes, while "Elm" is refused.
  if (address.length < 5) return refused('MISSING_PARAM', 'The address is too short.');
  // Gives testers a way to get this refusal: "12 Nowhere Lane" is unknown, however the word is
  // capitalised.
  if (/nowhere/i.test(address)) return refused('INVALID_ADDRESS', 'This address is unknown.');
  return null;
}

/**
 * The caller chooses the owner: a visitor's location is stored with user 0, a signed-in user's
 * with their own id.
 */
function add(location: Location, { records }: Call, userId: number) {
  const refusal = objection(location);
  if (refusal) return refusal;
  // The area and the shared flag come after the client's fields, so a market, a state or a flag in
  // the request cannot replace them.
  const address = records.locations.add({ ...location, userId, ...areaOf(location.zip), shared: false });
  return done({ locationId: address.id, address });
}

interface Zip {
  readonly zip: string;
}

export const locations: Operations = {
  '/user/validatelocation': forClient((location: Location) => {
    const refusal = objection(location);
    if (refusal) return refusal;
    const reply = done(areaOf(location.zip));
    // The code 101 takes the place of success only while the address is absent. Once there is one,
    // a partly served zip gets the plain reply.
    return isPartlyServed(location.zip) && !location.address ? { ...reply, responseCode: 101 } : reply;
  }),

  '/user/fxserviceablezip': forClient(({ zip }: Zip) =>
    isServedByFixaroo(zip) ? done() : refused('NOT_IN_SERVICE_AREA', 'Fixaroo is not in this area.'),
  ),
  '/user/qbserviceablelocation': forClient(({ zip }: Zip) =>
    isServedByRavevav(zip) ? done() : refused('NOT_IN_SERVICE_AREA', 'Ravevav is not in this area.'),
  ),

  '/user/getlocations': forUser((scope: OrgScope, { records, user }) =>
    done({ locations: records.locations.filter(records.isSeenBy(user, scope)) }),
  ),

  '/user/newlocation': forClient((location: Location, call) => add(location, call, 0)),
  '/user/addlocation': forUser((location: Location, call) => add(location, call, call.user.id)),
  '/user/addsharedlocation': forUser(({ locationId }: { locationId: number }, { records, user }) => {
    // The id is taken out so that the copy does not carry it. Sharing leaves the original as it is
    // and adds a second record, which belongs to the user who shares it.
    const { id: _, ...location } = records.locations.get(locationId) ?? { id: 0 };
    const shared = records.locations.add({ ...location, userId: user.id, shared: true });
    return done({ locationId: shared.id, address: shared });
  }),

  '/user/updatelocation': forUser((location: Saved<Location>, { records, user }) => {
    // The new address is judged before the owner, so a bad address gets its own refusal even for a
    // location that is not the user's.
    const refusal = objection(location);
    if (refusal) return refusal;
    const current = records.locations.get(location.id);
    if (!current || !records.isSeenBy(user, {})(current))
      return refused('ACCESS_DENIED', 'Not your location.');
    records.locations.change(location.id, location);
    return done({ fetchDate: now() });
  }),

  '/user/removelocation': forUser(({ locationId }: { locationId: number }, { records, user }) => {
    const current = records.locations.get(locationId);
    if (!current || !records.isSeenBy(user, {})(current))
      return refused('ACCESS_DENIED', 'Not your location.');
    // Jobs refer to a location by its id, so removing one that is still booked would leave an open
    // job pointing at nothing.
    if (records.isBooked((job) => job.locationId === locationId)) {
      return refused('CANT_REMOVE', 'There is an open appointment at this location.');
    }
    records.locations.remove(locationId);
    return done();
  }),
};
