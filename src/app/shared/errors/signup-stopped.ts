import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { ErrorRecord } from './error-record';

/** For forms that can't be filled in without what the backend says at the start. */
export const pageNotLoaded: ErrorRecord = {
  message: 'We had a problem loading the page. Please refresh the page.',
};

/** Ends a sign-up at the step that could not be done. */
export class SignupStopped extends Error {
  /** Null when the form itself shows what is wrong. */
  constructor(readonly reason: ErrorRecord | null) {
    super('sign-up stopped');
  }
}

/** Of the backend's refusals the visitor can only act on one: the account is there already. */
export function refusedByBackend(responseCode?: number): SignupStopped {
  return new SignupStopped(responseCode === RESPONSE_CODE.ACCOUNT_EXISTS ? { responseCode } : {});
}
