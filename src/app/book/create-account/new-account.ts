/** A user whom the identity service has accepted. */
interface Identity {
  readonly ssoId: string;
  readonly isConfirmed: boolean;
  readonly password: string;
}

/** How far the account for one e-mail address has come. */
export interface NewAccount {
  readonly email: string;
  readonly identity?: Identity;
  /** The backend gave no answer, and may have made it all the same. */
  readonly isUnanswered?: boolean;
  readonly userId?: number;
  readonly prospectId?: number;
}
