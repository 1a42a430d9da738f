/*
 * Changes the signed-in user's service locations and reads the result from the list that
 * `getAllLocations` returns. Adding and removing give `AskOnce` a request together with a check on
 * that list, so a lost reply can still be settled. A description goes through `saveChanges`, which
 * gets a way to load the present record, a way to send it, and the changed fields.
 */
import { inject, Service } from '@angular/core';
import type { Location } from '../records/location';
import { isSameHouse } from '../records/same-place';
import { AskOnce } from '../requests/ask-once';
import { findAdded } from '../requests/outcome';
import { answerOf } from '../requests/reply-of';
import { saveChanges } from '../requests/save-changes';
import { AuthService } from '../session/auth.service';
import { UserService } from './user.service';

const PLACES = 'your service locations';

/** Adds places to a user's service locations, changes their descriptions and removes them. */
@Service()
export class SavedPlaces {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);

  add(location: Location, component: string) {
    const userId = this.authService.getUserIdFromToken() ?? undefined;
    // Has to be read before the request, since a place counts as new only if its id is not in
    // here. `id ?? []` drops places without an id: ids 1 and undefined become [1].
    const former = this.userService.user().locations?.flatMap(({ id }) => id ?? []) ?? [];
    return this.askOnce.ask<{ readonly locationId?: number; readonly address?: Location }>({
      what: 'your new location',
      place: PLACES,
      send: () => this.userService.addLocation({ ...location, userId }),
      look: async () =>
        findAdded(
          (await answerOf(this.userService.getAllLocations(component)))?.locations,
          former,
          // A fleet's list also contains the places of colleagues.
          (one) => one.userId === userId && isSameHouse(one, location),
          (address) => ({ locationId: address.id, address }),
        ),
    });
  }

  /** Saves how technicians find the car and its keys there. */
  describe({ id, type, notes, keyDetails }: Location, component = '') {
    const exchange = {
      what: 'your description of the place',
      record: `location ${id}`,
      // Undefined both when no reply arrives and when the list has no place with this id.
      load: async () =>
        (await answerOf(this.userService.getAllLocations(component)))?.locations.find((one) => one.id === id),
      send: (location: Location) => this.userService.updateLocation(location, component),
    };
    // Only these three fields are passed as changes, so a different address in the argument has no
    // effect.
    return saveChanges<Location>(this.askOnce, exchange, { type, notes, keyDetails });
  }

  remove(id: number, component: string) {
    const body = { userId: this.authService.getUserIdFromToken(), locationId: id };
    return this.askOnce.remove({
      what: 'your request to remove the location',
      place: PLACES,
      send: () => this.userService.removeLocation(body),
      isGone: async () => {
        const reply = await answerOf(this.userService.getAllLocations(component));
        // A missing reply is passed on as it is, so only a list that arrived without this id
        // counts as gone.
        return reply && !reply.locations.some((one) => one.id === id);
      },
    });
  }
}
