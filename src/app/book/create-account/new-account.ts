import type { NewIdentity } from '../../core/session/new-identity.service';

/** How far the account for one e-mail address has come. */
export interface NewAccount {
  readonly email: string;
  readonly identity?: NewIdentity;
  /** The backend gave no answer, and may have made it all the same. */
  readonly isUnanswered?: boolean;
  readonly userId?: number;
  readonly prospectId?: number;
}
