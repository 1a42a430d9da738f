import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../constants/response-code';
import type { Location } from '../records/location';
import { Errands } from '../requests/errands';
import { answerOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { UserService } from './user.service';

/** Puts places among the user's own: each only once, also when the reply gets lost. */
@Service()
export class LocationErrands {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);

  add(location: Location, component: string) {
    const userId = this.authService.getUserIdFromToken() ?? undefined;
    const former = new Set(this.userService.getCurrentUserData().locations?.map(({ id }) => id));
    return this.errands.run({
      name: `add location ${JSON.stringify(location)}`,
      send: () => this.userService.addLocation({ ...location, userId }),
      find: async () => {
        const reply = await answerOf(this.userService.getAllLocations(component));
        if (!reply) return {};
        // A fleet's list has the places of colleagues, too.
        const isNew = ({ id, userId: owner }: Location) => owner === userId && !former.has(id);
        const address = reply.locations.find((one) => isNew(one) && isSameAddress(one, location));
        return address ? { responseCode: RESPONSE_CODE.SUCCESS, locationId: address.id, address } : null;
      },
    });
  }
}

/** The backend writes a street its own way, but keeps the house number and the zip code. */
const isSameAddress = (one: Location, other: Location) => addressKey(one) === addressKey(other);
const addressKey = ({ address = '', zip = '' }: Location) => `${parseInt(address)} ${zip.slice(0, 5)}`;
