/*
 * Answers the calls about signing in, choosing a password, switching accounts and loading the
 * signed-in user. A login holds the e-mail and password, while the user record holds the status
 * and the data; the two are linked by `userId`. Signing in by password, by link or by a switch
 * ends in `opened`, which issues the token. A forgotten password goes round through the outbox:
 * the mailed link carries a token, `followLink` trades it for a session, and `choosePassword` then
 * stores the new password.
 */
import { ACCOUNT_STATUS } from '../../src/app/core/constants/users.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import { ownValue } from '../../src/app/core/utilities/records.ts';
import { accounts } from '../accounts.ts';
import { loginLinks } from '../links.ts';
import type { Login } from '../logins.ts';
import { linkSessionToken, passwordToken, readToken, seconds, sessionToken } from '../tokens.ts';
import type { Call, Operations, UserCall } from './operation.ts';
import { done, forAdministrator, forClient, forUser, refused } from './operation.ts';

interface PasswordLogin {
  readonly username: string;
  readonly password: string;
}

/**
 * `tokenType` decides where the token is looked up. Its presence also tells this body from one
 * with a password, so a password login must not have such a field.
 */
interface LinkToken {
  readonly token: string;
  readonly tokenType: 'vidadi' | 'reset';
}

/**
 * The default token is that of a normal session. `followLink` passes another, made for sessions
 * that began with a link.
 */
const opened = (login: Login, token = sessionToken(login)) =>
  done({
    token,
    loginName: login.attributes['given_name'],
    overlord: login.overlord === true,
  });

function signIn({ username, password }: PasswordLogin, { world }: Call) {
  const login = world.logins.byEmail(username);
  return login?.password === password
    ? opened(login)
    : refused('ACCESS_DENIED', 'Invalid username or password');
}

/**
 * A 'vidadi' token is a key in the table of login links, whereas a 'reset' token carries its own
 * data. An unknown, expired or used link and a link without a login get the same answer.
 */
function followLink({ token, tokenType }: LinkToken, { world }: Call) {
  const link = tokenType === 'vidadi' ? ownValue(loginLinks, token) : passwordLink(token);
  const login = link && world.logins.byEmail(link.email);
  if (!login || world.usedLinks.has(token))
    return refused('INVALID_VALUE', 'This link is not valid any more.');
  // Marked only after the checks, so a refused attempt does not use the link up. Links without
  // `once` can be followed again.
  if (link.once) world.usedLinks.add(token);
  return { ...opened(login, linkSessionToken(login)), target: link.target };
}

/**
 * Reads a reset token into the same shape as a login link, but without a target. The token must be
 * meant for a reset and expire later than the current second; otherwise the result is undefined,
 * which `followLink` refuses.
 */
function passwordLink(token: string) {
  const claims = readToken(token);
  const isValid = claims?.aud === 'reset' && claims.exp > seconds();
  return isValid
    ? { email: claims.email ?? '', target: undefined, once: claims['once'] === true }
    : undefined;
}

function choosePassword({ username, password }: PasswordLogin, { world, records, user }: UserCall) {
  const login = world.logins.byEmail(username);
  // The e-mail comes from the body, so it has to lead to the login of the user who holds the
  // session. An unknown e-mail gives undefined and is refused here as well.
  if (login?.userId !== user.id) return refused('ACCESS_DENIED', 'This is not your account.');
  world.logins.change(login.id, { password, state: 'active' });
  // Login and user keep separate states, so both are changed. Once the status is no longer
  // TEMPORARY, '/user/forgotpassword' sends the link for a reset in place of the one for
  // activation.
  records.users.change(user.id, { status: ACCOUNT_STATUS.ACTIVE });
  return done({ token: sessionToken(login) });
}

/** The accounts that the administrator may switch to. */
const managed = [accounts.consumer, accounts.newConsumer, accounts.fleetMaster, accounts.fleetEmployee];

export const session: Operations = {
  '/user/login': forClient((body: PasswordLogin | LinkToken, call) =>
    'tokenType' in body ? followLink(body, call) : signIn(body, call),
  ),

  '/user/resetlogin': forUser(choosePassword),
  '/provider/resetlogin': forUser(choosePassword),

  '/user/forgotpassword': forClient(({ email }: { email: string }, { world, records }) => {
    const login = world.logins.byEmail(email);
    if (!login) return refused('INVALID_VALUE', 'No account has this e-mail.');
    // The status is kept on the user, not on the login. A temporary account gets a link to
    // 'activateaccount', any other one to 'resetpassword'.
    const isNew = records.users.get(login.userId)?.status === ACCOUNT_STATUS.TEMPORARY;
    const link = `/${isNew ? 'activateaccount' : 'resetpassword'}?t=${passwordToken(email)}`;
    world.outbox.send({ to: email, subject: 'Choose a new password with the link', link });
    return done();
  }),

  '/user/getaccounts': forAdministrator((_, { records, user }) =>
    done({ accounts: [user, ...managed.flatMap(({ userId }) => records.users.get(userId) ?? [])] }),
  ),

  '/user/switchaccount': forAdministrator(({ userId }: { userId: number }, { world, user }) => {
    // The administrator's own id is accepted too, though it is not in `managed`. An account also
    // needs a login, since the new token is made from it.
    const isManaged = userId === user.id || managed.some((account) => account.userId === userId);
    const login = world.logins.find((one) => one.userId === userId);
    return isManaged && login ? opened(login) : refused('ACCESS_DENIED', 'You do not manage this account.');
  }),

  '/user/getuser': forUser(({ userId, ...scope }: OrgScope & { userId: number }, { records, user }) => {
    if (userId !== user.id) return refused('ACCESS_DENIED', 'The token belongs to another user.');
    // Gives a test for single vehicles. Vehicles are chosen by this view of the user and scope, so
    // they may include those of others, while locations, contacts and payment methods must carry
    // the user's own id. Inactive vehicles are left out.
    const isSeen = records.isSeenBy(user, scope);
    const own = <T extends { userId?: number }>(record: T) => record.userId === user.id;
    return done({
      user: {
        ...user,
        vehicles: records.vehicles.filter((vehicle) => isSeen(vehicle) && !vehicle.inactive),
        locations: records.locations.filter(own),
        contacts: records.contacts.filter(own),
        paymentMethods: records.paymentMethods.filter(own),
      },
    });
  }),

  '/user/getcontacts': forUser((_, { records, user }) =>
    done({ contacts: records.contacts.filter(({ userId }) => userId === user.id) }),
  ),

  '/user/getsidekicks': forUser(({ sidekickId }: { sidekickId: number }, { records, user }) =>
    done({
      sidekicks: records.sidekicks.filter(({ id, userId }) => userId === user.id && id === sidekickId),
    }),
  ),
};
