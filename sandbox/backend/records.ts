import { JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import type { ApprovalCriteria } from '../../src/app/core/records/approval-criteria.ts';
import type { CommunicationPreference } from '../../src/app/core/records/communication-option.ts';
import type { Job, JobRequest } from '../../src/app/core/records/job.ts';
import type { Location } from '../../src/app/core/records/location.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import type { PaymentMethod } from '../../src/app/core/records/payment-method.ts';
import type { Vehicle } from '../../src/app/core/records/vehicle.ts';
import type { Saved } from '../table.ts';
import { Table } from '../table.ts';
import type {
  OfUser,
  OwnContact,
  OwnDiscount,
  OwnInvoice,
  Owned,
  Prospect,
  Sidekick,
  StoredPhoto,
  User,
} from './record-types.ts';
import { approvalCriteria } from './seeds/approval-criteria.ts';
import { invoices } from './seeds/invoices.ts';
import { jobRequests, jobs } from './seeds/jobs.ts';
import { largeFleetJobs, largeFleetRequests } from './seeds/large-fleet-jobs.ts';
import { largeFleetEmployees, largeFleetVehicles } from './seeds/large-fleet.ts';
import { locations } from './seeds/locations.ts';
import { paymentMethods } from './seeds/payment-methods.ts';
import { photos } from './seeds/photos.ts';
import { contacts, sidekicks, users } from './seeds/users.ts';
import { vehicles } from './seeds/vehicles.ts';

/** All records of the backend, as one visitor of the sandbox has changed them. */
export class Records {
  readonly users = new Table<User>([...users(), ...largeFleetEmployees]);
  readonly sidekicks = new Table<Sidekick>(sidekicks);
  readonly contacts = new Table<OwnContact>(contacts);
  readonly prospects = new Table<Prospect>([], 7001);
  readonly referrals = new Table<{ id: number }>([], 8001);
  readonly subscriptions = new Table<{ id: number; email?: string }>([]);
  readonly vehicles = new Table<Saved<Vehicle>>([...vehicles(), ...largeFleetVehicles]);
  readonly locations = new Table<Saved<Location>>(locations);
  readonly paymentMethods = new Table<PaymentMethod>(paymentMethods());
  readonly jobs = new Table<Job>([...jobs(), ...largeFleetJobs]);
  readonly jobRequests = new Table<JobRequest>([...jobRequests(), ...largeFleetRequests]);
  readonly photos = new Table<StoredPhoto>(photos);
  readonly invoices = new Table<OwnInvoice>(invoices());
  readonly discounts = new Table<OwnDiscount>([]);
  /** How often a client has asked for the position of a job's technician, by the job's id. */
  readonly traces = new Map<number, number>();
  readonly preferences = new Table<OfUser<CommunicationPreference>>([]);
  readonly approvalCriteria = new Table<Saved<ApprovalCriteria>>(approvalCriteria);

  /**
   * Returns the users whose records a user may see: a master's employees, or the colleagues in a role's region or hub.
   */
  team(user: User, scope: OrgScope): User[] {
    if (user.organizationId) return this.users.filter(isWithin(user, scope));
    return user.master ? this.users.filter(({ masterUserId }) => masterUserId === user.id) : [];
  }

  /** Returns whether a record belongs to the user, to an employee or to the role's part of the organisation. */
  isSeenBy(user: User, scope: OrgScope): (record: Owned) => boolean {
    if (user.organizationId) return isWithin(user, scope);
    const owners = new Set([user, ...this.team(user, scope)].map(({ id }) => id));
    return ({ userId = 0 }) => owners.has(userId);
  }

  /** Returns whether an open appointment passes the test. What such an appointment needs can't be removed. */
  isBooked(test: (job: Job) => boolean): boolean {
    const { SCHEDULED, ENROUTE, WORKING, HOLD } = JOB_STATUS;
    const open: readonly number[] = [SCHEDULED, ENROUTE, WORKING, HOLD];
    return this.jobs.all().some((job) => open.includes(job.status) && test(job));
  }
}

/** Without a selected role, all records of the organisation match. */
function isWithin({ organizationId }: User, scope: OrgScope): (record: OrgScope) => boolean {
  const { regionId = 0, hubId = 0 } = scope.organizationId === organizationId ? scope : {};
  return (record) =>
    record.organizationId === organizationId &&
    (!regionId || record.regionId === regionId) &&
    (!hubId || record.hubId === hubId);
}
