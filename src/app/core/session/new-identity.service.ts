import { inject, Service } from '@angular/core';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { AuthService } from './auth.service';
import type { SignUpForm } from './sign-in-result';

const KEPT = 'newIdentity';

/** A user whom the identity service has accepted. */
export interface NewIdentity {
  readonly ssoId: string;
  readonly isConfirmed: boolean;
  readonly password: string;
}

/**
 * Signs people up with the identity service, which takes an e-mail address only once. So whom it has accepted is
 * kept, also through a reload, until the backend has made their user.
 */
@Service()
export class NewIdentityService {
  private readonly authService = inject(AuthService);
  private readonly credentials = inject(CredentialStore);

  /** Fails with an `IdentityError`. */
  async signUp(form: SignUpForm): Promise<NewIdentity> {
    const email = form.email.toLowerCase();
    const kept = JSON.parse(this.credentials.get(KEPT) ?? '{}') as Partial<NewIdentity & { email: string }>;
    if (kept.email === email) return kept as NewIdentity;
    const { userConfirmed, userSub } = await this.authService.signUp(form);
    const identity = { ssoId: userSub ?? '', isConfirmed: userConfirmed, password: form.password };
    // Whoever confirms the address later is no longer what we would remember.
    if (userConfirmed) this.credentials.set(KEPT, JSON.stringify({ email, ...identity }));
    // The page may be reloaded the moment the backend is asked.
    await this.credentials.settled();
    return identity;
  }

  /** The backend knows them now. */
  forget(): void {
    this.credentials.remove(KEPT);
  }
}
