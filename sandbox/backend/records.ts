import { JOB_STATUS } from '../../src/app/core/constants/status-tables.ts';
import type { Location } from '../../src/app/core/records/location.ts';
import type { PaymentMethod } from '../../src/app/core/records/payment-method.ts';
import type { Contact, UserData } from '../../src/app/core/records/user-data.ts';
import type { Vehicle } from '../../src/app/core/records/vehicle.ts';
import { Table } from '../table.ts';
import type { Saved } from '../table.ts';
import { invoices } from './seeds/invoices.ts';
import { jobRequests, jobs } from './seeds/jobs.ts';
import { locations } from './seeds/locations.ts';
import { paymentMethods } from './seeds/payment-methods.ts';
import { contacts, sidekicks, users } from './seeds/users.ts';
import { vehicles } from './seeds/vehicles.ts';
import type { VisitCopies } from './visits.ts';

/** An organisation, or one region or hub of it; 0 stands for all of them. */
export interface Scope {
  readonly organizationId?: number;
  readonly regionId?: number;
  readonly hubId?: number;
}

export interface Owned extends Scope {
  readonly userId?: number;
}

/** What a user has lies in tables of its own. */
export type User = Saved<Omit<UserData, 'id' | 'vehicles' | 'locations' | 'contacts' | 'paymentMethods'>>;

export type OwnContact = Contact & { readonly userId: number };

export type StoredPaymentMethod = PaymentMethod & Scope;

export interface Sidekick {
  readonly id: number;
  readonly userId: number;
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly phone: string;
  readonly countryCode: string;
}

/** An anonymous visitor who left a name or an address. */
export interface Prospect {
  readonly id: number;
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
  readonly zip?: string;
}

export interface ServiceLine {
  readonly id: number;
  readonly name: string;
  readonly serviceCode: number;
  readonly productId: number;
  readonly price: number;
  readonly notes?: string;
}

/** What a job and the request for it have in common. */
export interface Visit extends VisitCopies {
  readonly id: number;
  readonly userId?: number;
  readonly status: number;
  readonly vehicleId: number;
  readonly locationId: number;
  readonly contactId: number;
  readonly services: readonly ServiceLine[];
  readonly total: number;
  readonly serviceHours: number;
  readonly updateDate: string;
}

export interface Job extends Visit {
  readonly jobRequestId: number;
  readonly startDate: string;
  readonly endDate: string;
  readonly providerId: number;
}

export interface JobRequest extends Visit {
  readonly createDate: string;
  readonly times: readonly TimeSlot[];
  /** The technician whom the customer asked for. */
  readonly providerId?: number;
}

export interface TimeSlot {
  readonly startDate: string;
  readonly endDate: string;
  readonly locationId?: number;
}

export interface Invoice {
  readonly id: number;
  readonly userId: number;
  readonly date: string;
  readonly amount: number;
  readonly jobs: readonly InvoiceJob[];
}

export interface InvoiceJob {
  readonly jobId: number;
  readonly balance: number;
  readonly vehicleDescription: string;
  readonly vehicleVin: string;
}

export interface Discount {
  readonly id: number;
  readonly userId: number;
  readonly code: string;
  readonly explanation: string;
  /** 0 until a booking uses it. */
  readonly jobRequestId: number;
}

/** Whether a user wants the messages of a communication option. */
export interface Preference {
  readonly id: number;
  readonly userId: number;
  readonly communicationOptionId: number;
  readonly status: number;
}

/** What the backend keeps, as one visitor of the sandbox has changed it. */
export class Records {
  readonly users = new Table<User>(users());
  readonly sidekicks = new Table<Sidekick>(sidekicks);
  readonly contacts = new Table<OwnContact>(contacts);
  readonly prospects = new Table<Prospect>([], 7001);
  readonly referrals = new Table<{ id: number }>([], 8001);
  readonly subscriptions = new Table<{ id: number; email?: string }>([]);
  readonly vehicles = new Table<Saved<Vehicle>>(vehicles());
  readonly locations = new Table<Saved<Location>>(locations);
  readonly paymentMethods = new Table<StoredPaymentMethod>(paymentMethods());
  readonly jobs = new Table<Job>(jobs());
  readonly jobRequests = new Table<JobRequest>(jobRequests());
  readonly invoices = new Table<Invoice>(invoices());
  readonly discounts = new Table<Discount>([]);
  readonly preferences = new Table<Preference>([]);

  /** The users whose records a user sees: a master's employees, or the colleagues in a role's region or hub. */
  team(user: User, scope: Scope): User[] {
    if (user.organizationId) return this.users.filter(isWithin(user, scope));
    return user.master ? this.users.filter(({ masterUserId }) => masterUserId === user.id) : [];
  }

  /** Whether a record belongs to the user, to an employee or to the role's part of the organisation. */
  isSeenBy(user: User, scope: Scope): (record: Owned) => boolean {
    if (user.organizationId) return isWithin(user, scope);
    const owners = new Set([user, ...this.team(user, scope)].map(({ id }) => id));
    return ({ userId = 0 }) => owners.has(userId);
  }

  /** Whether a technician is on the way or will come for such a job: what it needs can't be removed. */
  isBooked(test: (job: Job) => boolean): boolean {
    const { SCHEDULED, ENROUTE, WORKING, HOLD } = JOB_STATUS;
    const open: readonly number[] = [SCHEDULED, ENROUTE, WORKING, HOLD];
    return this.jobs.all().some((job) => open.includes(job.status) && test(job));
  }
}

/** Without a selected role the whole organisation counts. */
function isWithin({ organizationId }: User, scope: Scope): (record: Scope) => boolean {
  const { regionId = 0, hubId = 0 } = scope.organizationId === organizationId ? scope : {};
  return (record) =>
    record.organizationId === organizationId &&
    (!regionId || record.regionId === regionId) &&
    (!hubId || record.hubId === hubId);
}
