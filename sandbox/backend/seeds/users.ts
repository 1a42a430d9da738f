/*
 * Builds the user records behind the demo accounts, with the roles, sidekicks and contacts that go
 * with them. A record is made in layers: the defaults of a household, then the person's own data,
 * then whatever sets the account apart, with later layers replacing earlier ones. Fleets come in
 * two kinds: one hangs on a master user through `masterUserId`, the other on an organization with
 * regions and hubs. Users are built at each call, whereas roles, sidekicks and contacts are made
 * once.
 */
import { ACCOUNT_STATUS, ORGANIZATION_TYPES } from '../../../src/app/core/constants/users.ts';
import type { RoleAcl, UserRole } from '../../../src/app/core/records/user-role.ts';
import type { DemoAccount } from '../../accounts.ts';
import { accounts } from '../../accounts.ts';
import { onDay } from '../dates.ts';
import type { OwnContact, Sidekick, User } from '../record-types.ts';

/** The fields of a new account. */
export const household = {
  countryCode: 'US',
  fleet: false,
  master: false,
  masterUserId: 0,
  organizationId: 0,
  regionId: 0,
  hubId: 0,
  orgType: ORGANIZATION_TYPES.HOUSEHOLD,
  orgConfig: {},
  roles: [],
  sharedAccount: false,
  partnerId: 0,
  status: ACCOUNT_STATUS.ACTIVE,
};

/**
 * Just what a person needs, so that a demo account and an employee without one can both be passed.
 */
type Person = Pick<DemoAccount, 'userId' | 'firstName' | 'lastName' | 'email'>;

/**
 * The user id doubles as the last digits of the phone number: 2102 gives (206) 555-2102. Ids must
 * have four digits for the number to have the right length.
 */
export const person = ({ userId, firstName, lastName, email }: Person): User => ({
  ...household,
  id: userId,
  firstName,
  lastName,
  email,
  phone: `(206) 555-${userId}`,
  phoneE164: `+1206555${userId}`,
  zip: '98101',
  state: 'WA',
  market: 'SEA',
  signupDate: onDay(-400, 9),
});

const organizationId = 501;

/**
 * The region manager and the fleet manager share this object.
 */
const everything: RoleAcl = {
  approveJobRequest: true,
  modifyVehicleDetailByManagers: true,
  modifyVehiclesDetails: true,
  modifyUserDetails: true,
  modifyPaymentDetailByManagers: true,
  findEmployeesDetails: true,
};

/**
 * Two roles of one user in different parts of the same organization. A `hubId` of 0 stands for no
 * particular hub: the first role covers region 11 with both its hubs, the second only hub 121 in
 * region 12.
 */
const roles: readonly UserRole[] = [
  {
    id: 1,
    roleName: 'regionManager',
    orgContext: { id: 1, organizationId, regionId: 11, hubId: 0 },
    organizationDetails: {
      organization: { id: organizationId },
      regions: [{ id: 11, name: 'Puget Sound' }],
      hubs: [
        { id: 111, name: 'Ballard', regionId: 11 },
        { id: 112, name: 'Tukwila', regionId: 11 },
      ],
    },
    roleACL: everything,
  },
  {
    id: 2,
    roleName: 'hubCoordinator',
    orgContext: { id: 2, organizationId, regionId: 12, hubId: 121 },
    organizationDetails: {
      organization: { id: organizationId },
      regions: [{ id: 12, name: 'Phoenix Valley' }],
      hubs: [{ id: 121, name: 'Tempe', regionId: 12 }],
    },
    roleACL: { findEmployeesDetails: true },
  },
];

/**
 * Gathers the regions and hubs of the roles above, so a hub added there appears here too. Region
 * 13 is added by hand and has no hubs. The result is regions 11, 12 and 13 with hubs 111, 112 and
 * 121.
 */
const fleetManager: UserRole = {
  id: 3,
  roleName: 'fleetManager',
  orgContext: { id: 3, organizationId, regionId: 0, hubId: 0 },
  organizationDetails: {
    organization: { id: organizationId },
    regions: [
      ...roles.flatMap(({ organizationDetails }) => organizationDetails?.regions ?? []),
      { id: 13, name: 'Rio Grande' },
    ],
    hubs: roles.flatMap(({ organizationDetails }) => organizationDetails?.hubs ?? []),
  },
  roleACL: everything,
};

/**
 * Takes over the organization details of the first role, so it still lists both hubs of region 11,
 * although its context is hub 111 alone. The empty `roleACL` has to be set, or the driver would
 * inherit the manager's rights.
 */
const driver: UserRole = {
  ...roles[0],
  id: 4,
  roleName: 'driver',
  orgContext: { id: 4, organizationId, regionId: 11, hubId: 111 },
  roleACL: {},
};

/**
 * Built on the second role, whose context (region 12, hub 121) it keeps. Changing the order of
 * `roles` would change both this role and the driver's.
 */
const clerk: UserRole = { ...roles[1], id: 5, roleName: 'hubClerk', roleACL: { modifyUserDetails: true } };

export const fleet = { fleet: true, orgType: ORGANIZATION_TYPES.FLEET };

const { fleetMaster } = accounts;
/**
 * Employees of a master keep the `organizationId` of 0 from the household, and members of the
 * organization keep the `masterUserId` of 0. A record made from these has one of the two links,
 * not both.
 */
const ofMaster = { ...fleet, masterUserId: fleetMaster.userId };
const ofCouriers = { ...fleet, organizationId };

type AccountName = keyof typeof accounts;

/** What the users of some accounts have that a consumer's record lacks. */
const details = (): Partial<Record<AccountName, Partial<User>>> => ({
  newConsumer: { signupDate: onDay(0, 8) },
  fleetMaster: {
    ...fleet,
    master: true,
    company: 'Reyes Plumbing',
    sharedAccount: true,
    orgConfig: { 'vehicle.mileage.optional': 'true' },
  },
  fleetEmployee: { ...ofCouriers, company: 'Harbor Couriers', regionId: 11, roles },
  fleetDriver: ofMaster,
  organization: { ...ofCouriers, company: 'Harbor Couriers', roles: [fleetManager] },
  hubDriver: { ...ofCouriers, regionId: 11, hubId: 111, roles: [driver] },
  hubClerk: { ...ofCouriers, regionId: 12, hubId: 121, roles: [clerk] },
  largeFleet: { ...fleet, master: true, company: 'Delgado Deliveries' },
  notActivated: { status: ACCOUNT_STATUS.TEMPORARY },
});

/**
 * The details come last so that they can replace defaults, such as the sign-up date of
 * `newConsumer`. An account without details spreads undefined, which adds nothing.
 */
export const userOf = (name: AccountName): User => ({ ...person(accounts[name]), ...details()[name] });

/** An employee of the fleet master who has no account to sign in with. */
const employee = (userId: number, firstName: string, lastName: string, more?: Partial<User>): User => ({
  ...person({ userId, firstName, lastName, email: `${firstName}@example.com`.toLowerCase() }),
  ...ofMaster,
  ...more,
});

/**
 * New records at each call, with dates worked out at that time. The employees of the large fleet
 * are not among them.
 */
export const users = (): readonly User[] => [
  // The second person on an account shares the owner's record.
  ...(Object.keys(accounts) as AccountName[]).filter((name) => !('sidekickId' in accounts[name])).map(userOf),
  employee(2102, 'Lena', 'Fischer'),
  employee(2103, 'Otis', 'Bell', { status: ACCOUNT_STATUS.SUSPENDED }),
  // No form accepts this name and this zip code, but old records hold such values.
  employee(2106, 'Noel', 'Tremblay, Jr.', { zip: 'H2Y 1C6' }),
];

/**
 * `userId` is that of the account's owner, and `sidekickId` tells the second person apart. Both
 * are needed to find the record.
 */
const { sidekick } = accounts;

export const sidekicks: readonly Sidekick[] = [
  {
    id: sidekick.sidekickId,
    userId: sidekick.userId,
    firstName: sidekick.firstName,
    lastName: sidekick.lastName,
    email: sidekick.email,
    phone: '(206) 555-1099',
    countryCode: 'US',
  },
];

/**
 * Both contacts belong to the fleet master, so other users see an empty list.
 */
export const contacts: readonly OwnContact[] = [
  {
    id: 1,
    userId: fleetMaster.userId,
    displayName: 'Workshop',
    firstName: 'Hal',
    lastName: 'Ritter',
    email: 'workshop@example.com',
    phone: '(206) 555-2201',
  },
  {
    id: 2,
    userId: fleetMaster.userId,
    displayName: 'Night shift',
    firstName: 'Bea',
    lastName: 'Lund',
    email: 'night@example.com',
    phone: '(206) 555-2202',
  },
];
