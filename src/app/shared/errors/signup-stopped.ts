import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { ErrorRecord } from './error-record';

/** Thrown to end a sign-up at the step that has failed. */
export class SignupStopped extends Error {
  /** Null if the form itself shows what is wrong. */
  constructor(readonly reason: ErrorRecord | null) {
    super('sign-up stopped');
  }
}

/**
 * Visitors can only react to one refusal of the backend: the account exists already. Other refusals get a general
 * error.
 */
export function refusedByBackend(responseCode?: number): SignupStopped {
  return new SignupStopped(responseCode === RESPONSE_CODE.ACCOUNT_EXISTS ? { responseCode } : {});
}
