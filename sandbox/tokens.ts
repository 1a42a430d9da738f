import { createHmac, timingSafeEqual } from 'node:crypto';

/** Who made a token: the identity service, or the backend's own login. */
export type Issuer = 'identity' | 'backend';

export interface Claims {
  readonly iss: Issuer;
  readonly exp: number;
  readonly iat?: number;
  readonly sub?: string;
  readonly email?: string;
  readonly token_use?: 'access' | 'id';
  readonly userid?: number;
  readonly aud?: string;
  readonly sidekick?: number | string;
  readonly 'custom:vidadi_user_id'?: string;
  /** The user may open the accounts that they manage. */
  readonly overlord?: boolean | string;
  /** A member of staff, whom the client turns away. */
  readonly admin?: boolean;
  readonly [claim: string]: unknown;
}

// The key is fixed, so that a session survives a restart and tests can make tokens of their own. It protects nothing
// but made-up records on the developer's machine.
const key = 'sandbox';

const signature = (text: string) => createHmac('sha256', key).update(text).digest();

const segment = (record: object) => Buffer.from(JSON.stringify(record)).toString('base64url');

export const seconds = () => Math.floor(Date.now() / 1000);

export function signToken(claims: Claims): string {
  const text = `${segment({ alg: 'HS256', typ: 'JWT' })}.${segment(claims)}`;
  return `${text}.${signature(text).toString('base64url')}`;
}

/** Returns the claims of a token that this sandbox has made, even if it has expired. */
export function readToken(token: string): Claims | null {
  const [header = '', payload = '', mark = ''] = token.split('.');
  const expected = signature(`${header}.${payload}`);
  const given = Buffer.from(mark, 'base64url');
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return null;
  return JSON.parse(Buffer.from(payload, 'base64url').toString()) as Claims;
}

export function readValidToken(token: string): Claims | null {
  const claims = readToken(token);
  return claims && claims.exp > seconds() ? claims : null;
}

const day = 24 * 3600;

/** The audience of a session that a link has opened. */
export const linkAudience = 'link';

export interface TokenOwner {
  readonly userId: number;
  readonly email: string;
  readonly sidekickId?: number;
  readonly overlord?: boolean;
  readonly staff?: boolean;
}

/** Makes the backend's own session token, for sessions that did not begin at the identity service. */
export const sessionToken = (
  { userId, email, sidekickId, overlord, staff }: TokenOwner,
  audience?: typeof linkAudience,
): string =>
  signToken({
    iss: 'backend',
    aud: audience,
    userid: userId,
    sub: email,
    email,
    iat: seconds(),
    exp: seconds() + day,
    sidekick: sidekickId,
    overlord,
    admin: staff,
  });

/** Makes the session token for a user who has opened a link. */
export const linkSessionToken = (owner: TokenOwner): string => sessionToken(owner, linkAudience);

/** Makes the token of a link that lets somebody choose a password. */
export const passwordToken = (email: string, lifetime = day, once = false): string =>
  signToken({ iss: 'backend', aud: 'reset', sub: email, email, exp: seconds() + lifetime, once });
