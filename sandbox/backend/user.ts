/*
 * Creates, changes and closes accounts, and edits the sidekicks and contacts that belong to a
 * user. An account is spread over two stores, the user records and the logins, so a handler that
 * changes an e-mail writes to both. The handlers that write make all their checks first and return
 * a refusal before the first change, so a refused request leaves nothing half done. The table at
 * the end binds each path to its handler; the account check and the sign-up work without a user,
 * while the rest get one in their call.
 */
import { ACCOUNT_STATUS } from '../../src/app/core/constants/users.ts';
import type { UserData } from '../../src/app/core/records/user-data.ts';
import { sessionToken } from '../tokens.ts';
import { areaOf } from './areas.ts';
import { now } from './dates.ts';
import { adoptDiscounts } from './discounts.ts';
import type { Call, Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';
import type { OwnContact, Sidekick } from './record-types.ts';
import { household } from './seeds/users.ts';

interface SignUp {
  readonly user: Partial<UserData> & { readonly password?: string };
  readonly prospectId: number;
  /** What a visitor who signs up while booking has already entered. */
  readonly locationId?: number;
  readonly vehicleId?: number;
  readonly password: string;
  /** The identity service's id, if the sign-up began there. */
  readonly ssoId?: string;
}

function signUp({ prospectId, password, ssoId, ...entered }: SignUp, call: Call) {
  const { records, world } = call;
  const { logins } = world;
  // Taking the password out here keeps it from being spread into the user record below. The login
  // gets the separate `password` of the request.
  const { password: _, ...user } = entered.user;
  // People who sign up while booking enter their name and e-mail only then.
  const { firstName, lastName, email, zip } = { ...records.prospects.get(prospectId), ...user };
  if (!email) return refused('MISSING_PARAM', 'Nothing is known about this visitor.');
  // A login without a user does not block the sign-up, because a sign-up that began at the
  // identity service already has a login but no account.
  const known = logins.byEmail(email);
  if (known && known.userId) return refused('ACCOUNT_EXISTS', 'An account with this e-mail already exists.');
  if (user.phone?.endsWith('0000')) return refused('INVALID_VALUE', 'This phone number cannot be reached.');

  const person = { firstName, lastName, email, zip, ...areaOf(zip) };
  // Later spreads win: the household's values come first, then the person with the area found for
  // the zip, then whatever was entered. `prospectId` and `signupDate` come last, so entered data
  // can't replace them.
  const created = records.users.add({ ...household, ...person, ...user, prospectId, signupDate: now() });
  // The new account gets what the visitor entered before signing up.
  adoptDiscounts(created.id, records.prospects.get(prospectId)?.persistentKey, call);
  // Vehicles saved before the sign-up are known only by their prospect. They need the user's id to
  // count as the new user's vehicles.
  for (const { id } of records.vehicles.filter((one) => one.prospectId === prospectId)) {
    records.vehicles.change(id, { userId: created.id });
  }
  records.vehicles.change(entered.vehicleId ?? 0, { userId: created.id });
  records.locations.change(entered.locationId ?? 0, { userId: created.id });
  // A login that has the given `ssoId` is linked to the new user instead of being added a second
  // time.
  const login =
    known && known.identityId === ssoId
      ? logins.change(known.id, { userId: created.id })
      : logins.add({
          email: email.toLowerCase(),
          password,
          userId: created.id,
          identityId: '',
          state: 'active',
          attributes: { email, given_name: firstName ?? '' },
        });
  return done({ userId: created.id, user: created, token: login && sessionToken(login) });
}

/** The client sends the whole record, which also has fields of the client's own. Only these fields are saved. */
const editable = [
  'firstName',
  'lastName',
  'email',
  'phone',
  'phoneE164',
  'countryCode',
  'zip',
  'regionId',
  'hubId',
] as const satisfies readonly (keyof UserData)[];

function updateUser(changes: UserData, { records, world: { logins }, user }: UserCall) {
  // The id from the client only selects from this list, so an id outside the user's own account
  // and team finds nothing and is refused.
  const changed = [user, ...records.team(user, {})].find(({ id }) => id === changes.id);
  if (!changed) return refused('ACCESS_DENIED', 'This is not your account.');
  // The client sends the e-mail even if it is unchanged, so finding the account's own login here
  // must not count as a conflict.
  const taken = changes.email && logins.byEmail(changes.email);
  if (taken && taken.userId !== changed.id)
    return refused('ACCOUNT_EXISTS', 'Another account has this e-mail.');

  // The login is found by the e-mail that the account had until now, since the new one may not
  // belong to any login yet.
  const login = logins.byEmail(changed.email ?? '');
  if (login && changes.email) logins.change(login.id, { email: changes.email.toLowerCase() });
  // For a person with a single name, the client sends no last name. Then the former last name has to be removed.
  const fields = editable
    .filter((field) => field in changes || (field === 'lastName' && changes.firstName))
    .map((field) => [field, changes[field]]);
  // For `{ id: 5, firstName: 'Ana', hubId: 3 }` the saved fields are `firstName`, `lastName` as
  // undefined, and `hubId`. The id is not editable, and a phone that was not sent is left alone.
  records.users.change(changed.id, Object.fromEntries(fields) as UserData);
  return done({ fetchDate: now() });
}

function closeAccount({ userId }: { userId: number }, { records, world: { logins }, user }: UserCall) {
  // `user` itself is in the list, so the user's own id finds this very object. The comparison by
  // identity below depends on that to tell an own account from an employee's.
  const closed = [user, ...records.team(user, {})].find(({ id }) => id === userId);
  if (!closed) return refused('ACCESS_DENIED', 'This is not your account.');
  if (records.isBooked((job) => job.userId === userId)) {
    return refused('CANT_REMOVE', 'There is an open appointment on this account.');
  }
  // An employee can come back, so the account is only disabled.
  if (closed !== user) {
    records.users.change(userId, { status: ACCOUNT_STATUS.DISABLED });
    return done();
  }
  records.users.remove(userId);
  // A login left behind would keep the id of the removed user, and `signUp` would then refuse its
  // e-mail as taken.
  for (const login of logins.filter((one) => one.userId === userId)) logins.remove(login.id);
  return done();
}

export const user: Operations = {
  '/user/checkaccountexists': forClient(({ email }: { email: string }, { world }) =>
    done({ userExists: !!world.logins.byEmail(email)?.userId }),
  ),

  '/user/createuser': forClient(signUp),
  '/user/updateuser': forUser(updateUser),
  '/user/disableuser': forUser(closeAccount),

  '/user/updatesidekick': forUser((sidekick: Sidekick, { records, world: { logins }, user }) => {
    // Both ids must match, so another user's sidekick is refused just like an unknown one.
    const current = records.sidekicks.find(({ id, userId }) => id === sidekick.id && userId === user.id);
    if (!current) return refused('ACCESS_DENIED', 'This is not your account.');
    const login = logins.byEmail(current.email);
    const taken = logins.byEmail(sidekick.email);
    // If the e-mail stays the same, both searches find the same login and the change passes. If
    // the sidekick has no login, any login with the new e-mail is a conflict.
    if (taken && taken !== login) return refused('ACCOUNT_EXISTS', 'Another account has this e-mail.');
    if (login) logins.change(login.id, { email: sidekick.email.toLowerCase() });
    records.sidekicks.change(sidekick.id, sidekick);
    return done();
  }),

  '/user/updatecontact': forUser((contact: OwnContact, { records, user }) => {
    // An unknown contact gives undefined here, which differs from the user's id, so it is refused
    // too.
    if (records.contacts.get(contact.id)?.userId !== user.id)
      return refused('ACCESS_DENIED', 'Not your contact.');
    records.contacts.change(contact.id, contact);
    return done();
  }),

  '/user/deletecontact': forUser(({ contactId }: { contactId: number }, { records, user }) => {
    if (records.contacts.get(contactId)?.userId !== user.id)
      return refused('ACCESS_DENIED', 'Not your contact.');
    records.contacts.remove(contactId);
    return done();
  }),
};
