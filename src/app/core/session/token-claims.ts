/** What the client reads from a session token. docs/deployment.md tells administrators what each claim is for. */
export interface TokenClaims {
  /** When the token expires, in seconds since 1970. */
  readonly exp?: number;
  readonly 'custom:vidadi_user_id'?: string;
  readonly userid?: number;
  /** The id of the second person on an account, if that person is signed in; 0 for the owner. */
  readonly sidekick?: number;
  readonly provider?: boolean;
  readonly email?: string;
  readonly sub?: string;
  /** Marks a temporary token of the backend's by its mere presence. */
  readonly aud?: unknown;
  readonly admin?: boolean;
  readonly overlord?: boolean;
  readonly 'custom:is_user'?: string | boolean;
  readonly given_name?: string;
}

/** Returns the claims of a JSON Web Token, or an empty record if it cannot be read. */
export function decodeToken(token: string | null | undefined): TokenClaims {
  try {
    const payload = (token ?? '').split('.')[1].replaceAll('-', '+').replaceAll('_', '/');
    const bytes = Uint8Array.from(atob(payload), (character) => character.charCodeAt(0));
    const claims: unknown = JSON.parse(new TextDecoder().decode(bytes));
    return claims !== null && typeof claims === 'object' ? withKnownTypes({ ...claims }) : {};
  } catch {
    return {};
  }
}

/** An identity pool may write any claim as a text, also a number or "false". */
function withKnownTypes(claims: Readonly<Record<string, unknown>>): TokenClaims {
  const { sidekick, provider, admin, overlord } = claims;
  return {
    ...claims,
    sidekick: Number(sidekick) || 0,
    provider: isSet(provider),
    admin: isSet(admin),
    overlord: isSet(overlord),
  };
}

const isSet = (flag: unknown) => !!flag && !['false', '0'].includes(String(flag).toLowerCase());

/** Returns whether two of the identity service's tokens belong to the same account. */
export function haveSameOwner(one: string, other: string): boolean {
  return decodeToken(one).sub === decodeToken(other).sub;
}

/** Returns false for a token without an end, and for a text that is no token. */
export function hasExpired(token: string | null): boolean {
  const { exp } = decodeToken(token);
  return exp !== undefined && exp <= Math.floor(Date.now() / 1000);
}
