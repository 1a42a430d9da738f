/** The password of every demo account. */
export const demoPassword = 'Sandbox#1';

/**
 * Describes one person who can sign in to the sandbox. The optional fields mark the exceptions,
 * and leaving one out means the ordinary case: known to the identity service, with a password that
 * is already valid, an account of one's own and no special rights.
 */
export interface DemoAccount {
  /** Who this is, for the list that the sandbox prints. */
  readonly title: string;
  /**
   * Tells the accounts apart, as no two entries share an address. Keep it so when adding one,
   * since `userId` can't do this.
   */
  readonly email: string;
  /**
   * Not unique: the consumer and the sidekick both have 1001, because they use one account. A
   * search by this number alone can therefore find either of them.
   */
  readonly userId: number;
  /**
   * The names belong to the person rather than to the account: under 1001 there are Casey, the
   * owner, and Jonah, the sidekick.
   */
  readonly firstName: string;
  readonly lastName: string;
  /** Only the backend's own login knows this account, not the identity service. */
  readonly backendOnly?: boolean;
  /** What this account has to do before the identity service lets it in. */
  readonly mustChoosePassword?: 'at sign-in' | 'by e-mail';
  /** Uses the account of `userId` together with its owner. */
  readonly sidekickId?: number;
  /** May switch to the accounts of others. */
  readonly overlord?: boolean;
  /**
   * Set for the one account with which the client's refusal of staff can be tried out.
   */
  readonly staff?: boolean;
}

/**
 * `as const` keeps the keys and values as literal types, and `satisfies` checks the entries
 * against `DemoAccount` without widening them. So `accounts.consumer` is known to exist, a
 * misspelt key is a compile error, and so is a value such as 'by mail' for `mustChoosePassword`.
 * The price is that an entry's type has only the fields written in it: code that goes through all
 * accounts and reads `staff` or `overlord` has to treat them as `DemoAccount` first.
 */
export const accounts = {
  consumer: {
    title: 'Consumer with vehicles, locations and a card',
    email: 'consumer@example.com',
    userId: 1001,
    firstName: 'Casey',
    lastName: 'Lindgren',
  },
  newConsumer: {
    title: 'New consumer, nothing saved yet',
    email: 'new@example.com',
    userId: 1002,
    firstName: 'Noor',
    lastName: 'Haddad',
  },
  inspected: {
    title: 'Consumer whose car needs work',
    email: 'inspected@example.com',
    userId: 1007,
    firstName: 'Iris',
    lastName: 'Nakamura',
  },
  fleetMaster: {
    title: 'Fleet master with employees',
    email: 'fleet@example.com',
    userId: 2001,
    firstName: 'Marisol',
    lastName: 'Reyes',
  },
  fleetEmployee: {
    title: 'Fleet employee with two roles in an organisation',
    email: 'employee@example.com',
    userId: 2002,
    firstName: 'Theo',
    lastName: 'Brandt',
  },
  fleetDriver: {
    title: 'Employee of the fleet master, without a role',
    email: 'dev@example.com',
    userId: 2101,
    firstName: 'Dev',
    lastName: 'Anand',
  },
  organization: {
    title: 'Fleet manager of the whole organisation',
    email: 'organization@example.com',
    userId: 2003,
    firstName: 'Ingrid',
    lastName: 'Solberg',
  },
  hubDriver: {
    title: 'Employee of the organisation whose role may change nothing',
    email: 'grace@example.com',
    userId: 2104,
    firstName: 'Grace',
    lastName: 'Yoon',
  },
  hubClerk: {
    title: 'Employee of the organisation who may change users, but look up none',
    email: 'mateo@example.com',
    userId: 2105,
    firstName: 'Mateo',
    lastName: 'Cruz',
  },
  largeFleet: {
    title: 'Fleet master with 300 employees and 2,000 vehicles',
    email: 'dispatch@example.com',
    userId: 2004,
    firstName: 'Rosa',
    lastName: 'Delgado',
  },
  administrator: {
    title: 'Administrator who may switch accounts',
    email: 'admin@example.com',
    userId: 3001,
    firstName: 'Ada',
    lastName: 'Okafor',
    overlord: true,
  },
  newPassword: {
    title: 'Must choose a new password when signing in',
    email: 'newpassword@example.com',
    userId: 1003,
    firstName: 'Pia',
    lastName: 'Novak',
    mustChoosePassword: 'at sign-in',
  },
  resetPassword: {
    title: 'Must choose a new password with a code sent by e-mail',
    email: 'reset@example.com',
    userId: 1004,
    firstName: 'Remy',
    lastName: 'Stone',
    mustChoosePassword: 'by e-mail',
  },
  legacy: {
    title: "Known to the backend's own login only",
    email: 'legacy@example.com',
    userId: 1005,
    firstName: 'Lee',
    lastName: 'Garner',
    backendOnly: true,
  },
  notActivated: {
    title: 'Created for somebody who has not activated it yet',
    email: 'activate@example.com',
    userId: 1006,
    firstName: 'Ines',
    lastName: 'Moreau',
    backendOnly: true,
  },
  sidekick: {
    title: "Second person on the consumer's account",
    email: 'sidekick@example.com',
    userId: 1001,
    firstName: 'Jonah',
    lastName: 'Lindgren',
    sidekickId: 1,
  },
  staff: {
    title: 'Member of staff, whom the client turns away',
    email: 'staff@example.com',
    userId: 4001,
    firstName: 'Sam',
    lastName: 'Whitlock',
    staff: true,
  },
} as const satisfies Record<string, DemoAccount>;
