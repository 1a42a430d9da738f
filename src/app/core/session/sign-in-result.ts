import type { IdentityError, IdentityResult } from '../../platform/identity/identity.service';
import { RESPONSE_CODE } from '../constants/response-code';
import type { ApiResponse } from '../requests/api-response';

export interface LoginCredentials {
  readonly username: string;
  readonly password: string;
}

/** The reply of the backend's own login and of an account switch. */
export interface BackendLoginReply extends ApiResponse {
  readonly token?: string;
  readonly loginName?: string;
  readonly overlord?: boolean;
}

/**
 * How a sign-in ended: the answer or the refusal of the service that was asked. It is returned and never thrown, so the
 * caller has to read its fields.
 */
export type SignInResult = Partial<BackendLoginReply & IdentityResult & IdentityError>;

/**
 * Returns whether the sign-in has opened a session. A refusal's code counts, even if the reply also contains a session.
 */
export function hasSession({ responseCode, token, signInUserSession }: SignInResult): boolean {
  if (responseCode !== undefined) return Number(responseCode) === RESPONSE_CODE.SUCCESS && !!token;
  return signInUserSession !== undefined;
}

/** The code for an account that may not use this client. */
export const NOT_A_CUSTOMER = -10;

/** Exchanges the token of a link for a session. */
export interface TokenAuthRequest {
  readonly token: string;
  /** "reset" for password links, "vidadi" for links that sign in. */
  readonly tokenType: 'reset' | 'vidadi';
}

/** `target` is the address that a sign-in link leads to. */
export interface TokenAuthReply extends BackendLoginReply {
  readonly target?: string;
}

export interface SignUpForm {
  readonly email: string;
  readonly password: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly user: { readonly e164Number: string | null };
}
