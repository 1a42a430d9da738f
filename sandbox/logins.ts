import { createHash, randomUUID } from 'node:crypto';
import type { DemoAccount } from './accounts.ts';
import { accounts, demoPassword } from './accounts.ts';
import { Table } from './table.ts';

/** An e-mail address with its password, and the user whom it signs in. */
export interface Login {
  readonly id: number;
  readonly email: string;
  readonly password: string;
  /** 0 until the backend has created the user after a sign-up. */
  readonly userId: number;
  /** The identity service's own id; empty for a login that only the backend knows. */
  readonly identityId: string;
  readonly state: 'active' | 'unconfirmed' | 'new password' | 'reset password';
  readonly attributes: Readonly<Record<string, string>>;
  readonly sidekickId?: number;
  readonly overlord?: boolean;
  readonly staff?: boolean;
}

const states = { 'at sign-in': 'new password', 'by e-mail': 'reset password' } as const;

const seed: readonly Login[] = Object.values<DemoAccount>(accounts).map((account, index) => ({
  id: index + 1,
  email: account.email,
  password: demoPassword,
  userId: account.userId,
  // The same in every run, because stored tokens contain it.
  identityId: account.backendOnly ? '' : createHash('md5').update(account.email).digest('hex'),
  state: account.mustChoosePassword ? states[account.mustChoosePassword] : 'active',
  attributes: { email: account.email, given_name: account.firstName, family_name: account.lastName },
  sidekickId: account.sidekickId,
  overlord: account.overlord,
  staff: account.staff,
}));

export class Logins extends Table<Login> {
  constructor() {
    super(seed);
  }

  byEmail(email: string): Login | undefined {
    return this.find((login) => login.email === email.trim().toLowerCase());
  }

  /** Returns a login that the identity service knows, by its e-mail address or by its id there. */
  known(username: string): Login | undefined {
    const login = this.find(({ identityId }) => identityId === username) ?? this.byEmail(username);
    return login?.identityId ? login : undefined;
  }

  signUp(email: string, password: string, confirmed: boolean, attributes: Record<string, string>): Login {
    return this.add({
      email: email.toLowerCase(),
      password,
      userId: 0,
      identityId: randomUUID(),
      state: confirmed ? 'active' : 'unconfirmed',
      attributes,
    });
  }
}
