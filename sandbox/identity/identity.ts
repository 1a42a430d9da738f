/*
 * Plays a user pool in memory: sign-up, sign-in, tokens and e-mailed codes, on top of the login
 * table and the outbox it is given. A sign-in takes two calls: InitiateAuth starts a proof and
 * files it under a secret block, then RespondToAuthChallenge takes it out again, checks the
 * signature and hands over tokens. A login that still needs a new password gets a session instead,
 * and a third call trades that for the tokens. Codes wait in a map until the operation that they
 * confirm uses them up. Refusals leave the methods as thrown errors.
 */
import { randomBytes, randomInt, randomUUID } from 'node:crypto';
import type { Login, Logins } from '../logins.ts';
import type { Outbox } from '../outbox.ts';
import { readValidToken, seconds, signToken } from '../tokens.ts';
import type { Proof } from './srp.ts';
import { startProof } from './srp.ts';

/** Why the service refuses something. The client tells refusals apart by their names. */
export class Refusal extends Error {
  constructor(name: string, message: string) {
    super(message);
    this.name = name;
  }
}

/**
 * Functions instead of ready errors, so that each throw has an error of its own with the stack of
 * that moment. Entries that share the name NotAuthorizedException differ only in their message.
 */
const refusals = {
  unknownUser: () => new Refusal('UserNotFoundException', 'User does not exist.'),
  wrongPassword: () => new Refusal('NotAuthorizedException', 'Incorrect username or password.'),
  wrongToken: () => new Refusal('NotAuthorizedException', 'Invalid Access Token'),
  wrongRefreshToken: () => new Refusal('NotAuthorizedException', 'Invalid Refresh Token'),
  wrongSession: () =>
    new Refusal('NotAuthorizedException', 'Invalid session for the user, session can only be used once.'),
  wrongCode: () =>
    new Refusal('CodeMismatchException', 'Invalid verification code provided, please try again.'),
  usedCode: () => new Refusal('ExpiredCodeException', 'Invalid code provided, please request a code again.'),
  resetRequired: () => new Refusal('PasswordResetRequiredException', 'Password reset required for the user'),
  unconfirmed: () => new Refusal('UserNotConfirmedException', 'User is not confirmed.'),
  exists: () => new Refusal('UsernameExistsException', 'An account with the given email already exists.'),
  weakPassword: (lack: string) =>
    new Refusal('InvalidPasswordException', `Password did not conform with policy: ${lack}`),
};

/**
 * The order decides which message appears when several rules are broken. An underscore belongs to
 * \w and so doesn't count as a symbol, while a letter such as é does.
 */
const passwordPolicy: readonly [RegExp, string][] = [
  [/.{8}/, 'Password not long enough'],
  [/[A-Z]/, 'Password must have uppercase characters'],
  [/[a-z]/, 'Password must have lowercase characters'],
  [/\d/, 'Password must have numeric characters'],
  [/[^\w\s]/, 'Password must have symbol characters'],
];

function checkPassword(password: string): void {
  // Reports only the first broken rule: "Summer2024" passes the length, both cases and the digit,
  // then fails with "Password must have symbol characters".
  const broken = passwordPolicy.find(([rule]) => !rule.test(password));
  if (broken) throw refusals.weakPassword(broken[1]);
}

/** A sign-up with such an address has to be confirmed with a code. All others are confirmed at once. */
const needsConfirmation = (email: string) => email.startsWith('confirm');

/**
 * In seconds, as both the exp claim and ExpiresIn count.
 */
const hour = 3600;

interface Attribute {
  readonly Name: string;
  readonly Value: string;
}

type Texts = Readonly<Record<string, string>>;

/**
 * Imitates the identity service, as far as the client's library calls it. Each public method is one of its operations.
 */
export class Identity {
  /**
   * Goes into the proof twice, in the password hash and in the signed message. The client has to
   * put the same name before the user's id, or no signature matches.
   */
  readonly #poolName = 'Sandbox01';
  readonly #logins: Logins;
  readonly #outbox: Outbox;
  /**
   * Sign-ins between their first and second call, by secret block.
   */
  readonly #proofs = new Map<string, { login: Login; proof: Proof }>();
  /**
   * Logins that have proved their password but must choose another, by session.
   */
  readonly #challenges = new Map<string, Login>();
  /**
   * The open code of a login, by its identityId. There is one per login, so a newer code replaces
   * the older, whatever either was sent for.
   */
  readonly #codes = new Map<string, string>();
  /**
   * Maps a refresh token to the identityId of its owner. One owner can have several, one for each
   * sign-in.
   */
  readonly #refreshTokens = new Map<string, string>();

  constructor(logins: Logins, outbox: Outbox) {
    this.#logins = logins;
    this.#outbox = outbox;
  }

  InitiateAuth({ AuthFlow, AuthParameters }: { AuthFlow: string; AuthParameters: Texts }) {
    if (AuthFlow !== 'USER_SRP_AUTH') {
      throw new Refusal('InvalidParameterException', `${AuthFlow} flow not enabled for this client`);
    }
    const login = this.#known(AuthParameters['USERNAME']);
    // Comes before the proof, so the old password isn't even asked for.
    if (login.state === 'reset password') throw refusals.resetRequired();
    // Random for each attempt, so that parallel sign-ins of one login don't overwrite each other's
    // proof.
    const secretBlock = randomBytes(64).toString('base64');
    // A missing SRP_A counts as 0. The proof still starts, but verify returns false for it, and
    // the second call ends as a wrong password.
    const proof = startProof(
      this.#poolName + login.identityId,
      login.password,
      AuthParameters['SRP_A'] ?? '0',
    );
    this.#proofs.set(secretBlock, { login, proof });
    // The user may have typed an e-mail address, but the password was hashed with the identityId.
    // The client therefore has to go on with USER_ID_FOR_SRP.
    return {
      ChallengeName: 'PASSWORD_VERIFIER',
      ChallengeParameters: {
        USERNAME: login.identityId,
        USER_ID_FOR_SRP: login.identityId,
        SALT: proof.salt,
        SRP_B: proof.publicValue,
        SECRET_BLOCK: secretBlock,
      },
    };
  }

  RespondToAuthChallenge(input: { ChallengeName: string; ChallengeResponses: Texts; Session?: string }) {
    const { ChallengeName, ChallengeResponses, Session = '' } = input;
    if (ChallengeName === 'PASSWORD_VERIFIER') return this.#checkProof(ChallengeResponses);
    if (ChallengeName === 'NEW_PASSWORD_REQUIRED') {
      return this.#takeNewPassword(Session, ChallengeResponses['NEW_PASSWORD'] ?? '');
    }
    throw new Refusal('InvalidParameterException', `Unknown challenge ${ChallengeName}`);
  }

  GetTokensFromRefreshToken({ RefreshToken }: { RefreshToken: string }) {
    const identityId = this.#refreshTokens.get(RefreshToken);
    const login = identityId && this.#logins.known(identityId);
    if (!login) throw refusals.wrongRefreshToken();
    // Brings no new refresh token: the one just used stays in the map and works until it is
    // revoked.
    return { AuthenticationResult: this.#tokens(login) };
  }

  RevokeToken({ Token }: { Token: string }) {
    // An unknown token is no error, so revoking twice does no harm.
    this.#refreshTokens.delete(Token);
    return {};
  }

  GlobalSignOut({ AccessToken }: { AccessToken: string }) {
    const { identityId } = this.#signedIn(AccessToken);
    for (const [token, owner] of this.#refreshTokens) {
      // A Map allows its current entry to be deleted during the loop. Tokens of other owners stay.
      if (owner === identityId) this.#refreshTokens.delete(token);
    }
    return {};
  }

  GetUser({ AccessToken }: { AccessToken: string }) {
    const { identityId, attributes } = this.#signedIn(AccessToken);
    return {
      Username: identityId,
      UserAttributes: Object.entries({ sub: identityId, ...attributes }).map(([Name, Value]) => ({
        Name,
        Value,
      })),
    };
  }

  ChangePassword(input: { AccessToken: string; PreviousPassword: string; ProposedPassword: string }) {
    const login = this.#signedIn(input.AccessToken);
    // Checked before the new password's form, so a wrong old password is reported first.
    if (login.password !== input.PreviousPassword) throw refusals.wrongPassword();
    this.#setPassword(login, input.ProposedPassword);
    return {};
  }

  SignUp(input: { Username: string; Password: string; UserAttributes?: readonly Attribute[] }) {
    if (this.#logins.byEmail(input.Username)) throw refusals.exists();
    // Runs before signUp, so a refused password leaves no login behind.
    checkPassword(input.Password);
    const confirmed = !needsConfirmation(input.Username);
    // Turns the list of names and values into a record. If a name occurs twice, the last value
    // wins.
    const attributes = Object.fromEntries(
      (input.UserAttributes ?? []).map(({ Name, Value }) => [Name, Value]),
    );
    const login = this.#logins.signUp(input.Username, input.Password, confirmed, attributes);
    return {
      UserConfirmed: confirmed,
      UserSub: login.identityId,
      ...(confirmed ? {} : this.#sendCode(login, 'Confirm your account with the code')),
    };
  }

  ResendConfirmationCode({ Username }: { Username: string }) {
    return this.#sendCode(this.#known(Username), 'Confirm your account with the code');
  }

  ConfirmSignUp({ Username, ConfirmationCode }: { Username: string; ConfirmationCode: string }) {
    const login = this.#known(Username);
    // Throws if the code is wrong, and so has to come before the change of state.
    this.#takeCode(login, ConfirmationCode);
    this.#logins.change(login.id, { state: 'active' });
    return {};
  }

  ForgotPassword({ Username }: { Username: string }) {
    return this.#sendCode(this.#known(Username), 'Choose a new password with the code');
  }

  ConfirmForgotPassword(input: { Username: string; ConfirmationCode: string; Password: string }) {
    const login = this.#known(input.Username);
    // #setPassword checks this again, but by then the code is used up. Checking here first lets
    // the user try another password with the same code.
    checkPassword(input.Password);
    this.#takeCode(login, input.ConfirmationCode);
    this.#setPassword(login, input.Password);
    return {};
  }

  #known(username = ''): Login {
    const login = this.#logins.known(username);
    if (!login) throw refusals.unknownUser();
    return login;
  }

  #signedIn(accessToken: string): Login {
    const claims = readValidToken(accessToken);
    // An id token has another token_use and is refused here, as is a token that can't be read or
    // whose owner is no longer known.
    const login = claims?.token_use === 'access' && this.#logins.known(claims.sub ?? '');
    if (!login) throw refusals.wrongToken();
    return login;
  }

  #checkProof(responses: Texts) {
    const secretBlock = responses['PASSWORD_CLAIM_SECRET_BLOCK'] ?? '';
    const started = this.#proofs.get(secretBlock);
    // Deleted before the check, so that a secret block serves for one attempt, whether it succeeds
    // or not.
    this.#proofs.delete(secretBlock);
    if (!started) throw refusals.wrongSession();
    const { login, proof } = started;
    const proved = proof.verify(
      responses['PASSWORD_CLAIM_SIGNATURE'] ?? '',
      this.#poolName + login.identityId,
      Buffer.from(secretBlock, 'base64'),
      responses['TIMESTAMP'] ?? '',
    );
    if (!proved) throw refusals.wrongPassword();
    // Follows the check of the signature, so only someone with the right password learns that the
    // account is unconfirmed.
    if (login.state === 'unconfirmed') throw refusals.unconfirmed();
    if (login.state !== 'new password') return { AuthenticationResult: this.#startSession(login) };

    const session = randomUUID();
    this.#challenges.set(session, login);
    return {
      ChallengeName: 'NEW_PASSWORD_REQUIRED',
      Session: session,
      ChallengeParameters: { requiredAttributes: '[]', userAttributes: JSON.stringify(login.attributes) },
    };
  }

  #takeNewPassword(session: string, password: string) {
    const login = this.#challenges.get(session);
    if (!login) throw refusals.wrongSession();
    this.#setPassword(login, password);
    // Only after #setPassword has accepted the password. If that throws, the session remains and
    // the user can try again.
    this.#challenges.delete(session);
    return { AuthenticationResult: this.#startSession(login) };
  }

  #setPassword(login: Login, password: string): void {
    checkPassword(password);
    // Choosing a password also ends the states "new password" and "reset password", which would
    // otherwise block the next sign-in.
    this.#logins.change(login.id, { password, state: 'active' });
  }

  #sendCode(login: Login, subject: string) {
    // Draws from 0 to 999999 and fills up with zeros, so 42 becomes "000042". The code has to stay
    // a text, because a number would lose the zeros.
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    this.#codes.set(login.identityId, code);
    this.#outbox.send({ to: login.email, subject, code });
    const Destination = login.email.replace(/(?<=^.).*(?=@)/, '***');
    return { CodeDeliveryDetails: { Destination, DeliveryMedium: 'EMAIL', AttributeName: 'email' } };
  }

  #takeCode({ identityId }: Login, code: string): void {
    const expected = this.#codes.get(identityId);
    if (!expected) throw refusals.usedCode();
    // A wrong code leaves the expected one in place, so the user can correct a slip.
    if (code !== expected) throw refusals.wrongCode();
    this.#codes.delete(identityId);
  }

  /**
   * Only a sign-in comes through here. A refresh calls #tokens directly and so leaves the map of
   * refresh tokens alone.
   */
  #startSession(login: Login) {
    const RefreshToken = randomBytes(32).toString('base64url');
    this.#refreshTokens.set(RefreshToken, login.identityId);
    return { ...this.#tokens(login), RefreshToken };
  }

  #tokens(login: Login) {
    const { identityId, userId, sidekickId, staff, overlord, attributes } = login;
    const issued = {
      iss: 'identity',
      sub: identityId,
      iat: seconds(),
      exp: seconds() + hour,
      // If it is present, the library knows that a sign-out has something to revoke.
      origin_jti: randomUUID(),
    } as const;
    // Only the id token tells the client and the backend who its owner is. The real service writes all claims as texts.
    const idClaims = {
      token_use: 'id',
      aud: 'sandboxclient',
      'custom:is_user': String(!staff),
      'custom:vidadi_user_id': userId ? String(userId) : undefined,
      sidekick: String(sidekickId ?? 0),
      provider: 'false',
      overlord: String(overlord === true),
    } as const;
    const accessClaims = {
      token_use: 'access',
      client_id: 'sandboxclient',
      scope: 'aws.cognito.signin.user.admin',
      username: identityId,
    } as const;
    // In the id token idClaims come last, so they win over a sign-up attribute of the same name. A
    // userId of 0 leaves the user id undefined, since the backend has no user yet.
    return {
      AccessToken: signToken({ ...issued, ...accessClaims }),
      IdToken: signToken({ ...issued, ...attributes, ...idClaims }),
      ExpiresIn: hour,
      TokenType: 'Bearer',
    };
  }
}
