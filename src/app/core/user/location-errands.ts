import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../constants/response-code';
import type { Location } from '../records/location';
import { Errands, findNew } from '../requests/errands';
import { answerOf } from '../requests/reply-of';
import { fingerprint } from '../requests/sent-errands';
import { AuthService } from '../session/auth.service';
import { UserService } from './user.service';

const PLACES = 'your service locations';

/** Puts places among the user's own and takes them away: each only once, also when the reply gets lost. */
@Service()
export class LocationErrands {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);

  add(location: Location, component: string) {
    const userId = this.authService.getUserIdFromToken() ?? undefined;
    const former = this.userService.getCurrentUserData().locations?.flatMap(({ id }) => id ?? []) ?? [];
    return this.errands.run({
      subject: `add location ${placeMark(location)}`,
      wish: null,
      place: PLACES,
      former: () => former,
      send: () => this.userService.addLocation({ ...location, userId }),
      find: async (sent) =>
        findNew(
          (await answerOf(this.userService.getAllLocations(component)))?.locations,
          sent.former,
          // A fleet's list has the places of colleagues, too.
          (one) => one.userId === userId && placeMark(one) === placeMark(location),
          (address) => ({ responseCode: RESPONSE_CODE.SUCCESS, locationId: address.id, address }),
        ),
    });
  }

  remove(id: number, component: string) {
    const body = { userId: this.authService.getUserIdFromToken(), locationId: id };
    return this.errands.remove({
      subject: `remove location ${id}`,
      place: PLACES,
      send: () => this.userService.removeLocation(body),
      isGone: async () => {
        const reply = await answerOf(this.userService.getAllLocations(component));
        return reply && !reply.locations.some((one) => one.id === id);
      },
    });
  }
}

/** The backend writes a street its own way, but keeps the house number and the zip code. */
export const placeMark = ({ address = '', zip = '' }: Location) =>
  fingerprint(`${parseInt(address)} ${zip.slice(0, 5)}`, 3);
