import { inject, Service } from '@angular/core';
import { CredentialStore } from '../../platform/credentials/credential-store';
import type { IdentityError } from '../../platform/identity/identity.service';
import { AUTH_ERROR } from '../constants/users';
import { AuthService } from './auth.service';
import type { SignUpForm } from './sign-in-result';

const KEPT = 'newIdentity';

/** A user whom the identity service has accepted. */
export interface NewIdentity {
  readonly ssoId: string;
  readonly isConfirmed: boolean;
  readonly password: string;
}

interface Attempt {
  readonly email: string;
  readonly password: string;
  /** Once the identity service has accepted it. */
  readonly ssoId?: string;
}

/**
 * Signs people up with the identity service, which takes an e-mail address only once. So an attempt is kept, also
 * through a reload, until it was refused or the backend has made the user. The next one with the same address has the
 * same password, and recognises by it what was done without an answer.
 */
@Service()
export class NewIdentityService {
  private readonly authService = inject(AuthService);
  private readonly credentials = inject(CredentialStore);

  /** Fails with an `IdentityError`. */
  async signUp(form: SignUpForm): Promise<NewIdentity> {
    const email = form.email.toLowerCase();
    const attempt = this.lastAttempt(email) ?? { email, password: form.password };
    const { password, ssoId } = attempt;
    if (ssoId) return { ssoId, isConfirmed: true, password };

    await this.keep(attempt);
    try {
      const { userConfirmed, userSub = '' } = await this.authService.signUp({ ...form, password });
      // Whoever confirms the address later has to be asked for again.
      if (userConfirmed) await this.keep({ ...attempt, ssoId: userSub });
      return { ssoId: userSub, isConfirmed: userConfirmed, password };
    } catch (refusal) {
      if ((refusal as IdentityError).name !== AUTH_ERROR.NO_ANSWER) this.forget();
      throw refusal;
    }
  }

  /** Whether the address is that of a sign-up which was begun here. */
  hasBegun(email: string): boolean {
    return this.lastAttempt(email.toLowerCase()) !== null;
  }

  /** The backend knows them now. */
  forget(): void {
    this.credentials.remove(KEPT);
  }

  private lastAttempt(email: string): Attempt | null {
    const last = JSON.parse(this.credentials.get(KEPT) ?? 'null') as Attempt | null;
    return last?.email === email ? last : null;
  }

  /** The page may be reloaded the moment the next request is sent. */
  private async keep(attempt: Attempt): Promise<void> {
    this.credentials.set(KEPT, JSON.stringify(attempt));
    await this.credentials.settled();
  }
}
