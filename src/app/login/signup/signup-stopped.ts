import type { ErrorRecord } from '../../shared/errors/error-record';

/** Ends a sign-up at the step that could not be done. */
export class SignupStopped extends Error {
  /** Null when the form itself shows what is wrong. */
  constructor(readonly reason: ErrorRecord | null) {
    super('sign-up stopped');
  }
}
