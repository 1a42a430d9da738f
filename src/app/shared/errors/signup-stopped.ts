import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { ErrorRecord } from './error-record';

/** Ends a sign-up at the step that failed. */
export class SignupStopped extends Error {
  /** Null when the form itself shows what is wrong. */
  constructor(readonly reason: ErrorRecord | null) {
    super('sign-up stopped');
  }
}

/** Visitors can only act on one of the backend's refusals: that the account exists already. */
export function refusedByBackend(responseCode?: number): SignupStopped {
  return new SignupStopped(responseCode === RESPONSE_CODE.ACCOUNT_EXISTS ? { responseCode } : {});
}
