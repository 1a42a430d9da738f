/*
 * Lists the messages that a user can choose and stores which of them are wanted. Saving changes
 * the stored preference for an option if the user has one and adds it otherwise. The list of
 * options also holds one without a name and a null, so a client that reads it has to cope with
 * both.
 */
import type { CommunicationPreference } from '../../src/app/core/records/communication-option.ts';
import type { Operations } from './operation.ts';
import { done, forUser } from './operation.ts';
import { communicationOptions } from './seeds/communication-options.ts';

/** The backend stores this if a message is not wanted. The client sends 0 for it. */
const OFF = 2;

/** The real backend has such an option. */
const nameless = { id: 1200, name: null, masterOptionId: 0, sequence: 3, fleetOnly: false };

export const notifications: Operations = {
  '/user/getcommunicationoptions': forUser(() =>
    done({ options: [...communicationOptions, nameless, null] }),
  ),

  '/user/getcommunicationpreferences': forUser((_, { records, user }) =>
    done({ preferences: records.preferences.filter(({ userId }) => userId === user.id) }),
  ),

  '/user/setcommunicationpreferences': forUser(
    (body: { preferences: readonly CommunicationPreference[] }, { records, user }) => {
      // Options that the request does not name keep the preference they had.
      for (const { communicationOptionId, status } of body.preferences) {
        // Here || is needed and not ??, because 0 has to become 2 as well. A status of 1 stays 1.
        const choice = { userId: user.id, communicationOptionId, status: status || OFF };
        const known = records.preferences.find(
          (one) => one.userId === user.id && one.communicationOptionId === communicationOptionId,
        );
        if (known) records.preferences.change(known.id, choice);
        else records.preferences.add(choice);
      }
      return done();
    },
  ),
};
