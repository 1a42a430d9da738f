import { RESPONSE_CODE } from '../../src/app/core/constants/response-code.ts';
import type { ApiResponse } from '../../src/app/core/requests/api-response.ts';
import type { World } from '../world.ts';
import type { User } from './record-types.ts';

/** Which credentials a request needs: the client's own, a user's token or an administrator's. */
export type Credentials = 'client' | 'user' | 'administrator' | 'any of them';

export interface Call {
  readonly world: World;
  readonly records: World['records'];
}

export interface UserCall extends Call {
  /** The user whose token the request carries. */
  readonly user: User;
}

/** An operation returns this if it sends a file instead of a reply. */
export class Pdf {
  readonly title: string;
  readonly lines: readonly string[];

  constructor(title: string, lines: readonly string[]) {
    this.title = title;
    this.lines = lines;
  }
}

type Answer = ApiResponse | Pdf;

export interface Operation {
  readonly credentials: Credentials;
  readonly answer: (body: never, call: UserCall) => Answer;
}

/** Operations by their path. */
export type Operations = Readonly<Record<`/${string}`, Operation>>;

/** For requests that are sent before anybody has signed in. */
export function forClient<Body>(answer: (body: Body, call: Call) => Answer): Operation {
  return { credentials: 'client', answer };
}

/** For requests that the client sends both for visitors and for users. */
export function forAnybody<Body>(answer: (body: Body, call: Call & Partial<UserCall>) => Answer): Operation {
  return { credentials: 'any of them', answer };
}

export function forUser<Body>(answer: (body: Body, call: UserCall) => Answer): Operation {
  return { credentials: 'user', answer };
}

export function forAdministrator<Body>(answer: (body: Body, call: UserCall) => Answer): Operation {
  return { credentials: 'administrator', answer };
}

export const done = <Fields extends object>(fields?: Fields): ApiResponse & Fields =>
  ({ responseCode: RESPONSE_CODE.SUCCESS, ...fields }) as ApiResponse & Fields;

export const refused = (code: keyof typeof RESPONSE_CODE, message: string): ApiResponse => ({
  responseCode: RESPONSE_CODE[code],
  message,
});
