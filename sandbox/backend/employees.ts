/*
 * Lets a user add employees, list them and change their status. A new employee is put together
 * from a recorded prospect, the defaults of a household and the fields of the form. Both lists
 * come from teamOf, which asks the records for the user's team within a scope and leaves out
 * inactive people unless they are wanted; only the list with vehicles checks the user's roles
 * first.
 */
import { ACCOUNT_STATUS, ORGANIZATION_TYPES } from '../../src/app/core/constants/users.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import { areaOf } from './areas.ts';
import { now } from './dates.ts';
import type { Call, Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import type { User } from './record-types.ts';
import { household } from './seeds/users.ts';

interface NewEmployee {
  readonly user: Partial<User>;
  readonly prospectId: number;
}

/** Turns a prospect, who was recorded just before, into an employee. */
function hire({ user, prospectId }: NewEmployee, { records }: Call) {
  const prospect = records.prospects.get(prospectId);
  if (!prospect) return refused('MISSING_PARAM', 'Nothing is known about this person.');
  const fleet = { fleet: true, orgType: ORGANIZATION_TYPES.FLEET };
  const { firstName, lastName, email, zip, phone } = prospect;
  // The form for an organisation's employee doesn't ask for a zip code.
  const person = { firstName, lastName, email, zip, phone, ...areaOf(zip ?? '') };
  // Later entries win: the prospect's data replaces the defaults, the form's fields replace both
  // and even the fleet settings, and the sign-up date is always the present.
  const { id } = records.users.add({ ...household, ...person, ...fleet, ...user, signupDate: now() });
  return done({ userId: id });
}

interface Filter extends OrgScope {
  readonly includeInactive?: boolean;
  /** Leaves out the employees' vehicles. */
  readonly basic?: boolean;
}

function teamOf({ includeInactive, ...scope }: Filter, { records, user }: UserCall): User[] {
  // Accounts that still have to be activated count as working, too. With unknown as the element
  // type, includes accepts any status, even a missing one, which then counts as inactive.
  const working: readonly unknown[] = [ACCOUNT_STATUS.ACTIVE, ACCOUNT_STATUS.TEMPORARY];
  return records.team(user, scope).filter(({ status }) => includeInactive || working.includes(status));
}

/** In an organisation, the user's roles decide whose employees may be looked up. */
const mayLookUp = ({ regionId = 0, hubId = 0 }: Filter, { organizationId, roles = [] }: User) =>
  !organizationId ||
  roles.some(
    ({ orgContext, roleACL }) =>
      roleACL?.findEmployeesDetails && orgContext.regionId === regionId && orgContext.hubId === hubId,
  );

export const employees: Operations = {
  '/user/createminion': forUser(hire),
  '/user/addsubaccount': forUser(hire),

  '/user/getminions': forUser((filter: Filter, call) => {
    // A region or hub that the filter leaves out counts as 0 and has to match the role exactly: a
    // role for region 3 and hub 0 doesn't cover region 3 and hub 5. Users without an organisation
    // pass.
    if (!mayLookUp(filter, call.user)) return refused('ACCESS_DENIED', 'Your role may look up nobody.');
    const vehicles = call.records.vehicles.filter(({ inactive }) => !inactive);
    const team = teamOf(filter, call);
    if (filter.basic) return done({ minions: team });
    // Groups the vehicles once instead of searching them for each employee. Somebody without
    // vehicles gets an empty list.
    const vehiclesOf = Map.groupBy(vehicles, ({ userId }) => userId);
    return done({ minions: team.map((one) => ({ ...one, vehicles: vehiclesOf.get(one.id) ?? [] })) });
  }),

  '/user/findusers': forUser((filter: Filter, call) => done({ users: teamOf(filter, call) })),

  '/user/updateuserstatus': forUser((body: { userId: number; statusCode: number }, { records, user }) => {
    // The search covers the user's whole team, without a scope, and an id from outside it is
    // refused before anything is written.
    const employee = records.team(user, {}).find(({ id }) => id === body.userId);
    if (!employee) return refused('ACCESS_DENIED', 'This is not one of your employees.');
    records.users.change(employee.id, { status: body.statusCode });
    return done();
  }),
};
