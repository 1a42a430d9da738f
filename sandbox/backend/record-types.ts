import type { Invoice, InvoiceJob } from '../../src/app/core/records/invoice.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import type { Photo } from '../../src/app/core/records/photo.ts';
import type { Discount } from '../../src/app/core/records/user-credits.ts';
import type { Contact, UserData } from '../../src/app/core/records/user-data.ts';
import type { Saved } from '../table.ts';

export interface Owned extends OrgScope {
  readonly userId?: number;
}

export type OfUser<T> = T & { readonly id: number; readonly userId: number };

/** A user's vehicles, locations, contacts and cards are in tables of their own. */
export type User = Saved<Omit<UserData, 'id' | 'vehicles' | 'locations' | 'contacts' | 'paymentMethods'>>;

export type OwnContact = OfUser<Contact>;

export interface Sidekick {
  readonly id: number;
  readonly userId: number;
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly phone: string;
  readonly countryCode: string;
}

/** A visitor's discount belongs to a device until there is a user. */
export type OwnDiscount = OfUser<Discount> & { readonly token?: string | null };

/** An anonymous visitor who has entered a name or an address. */
export interface Prospect {
  readonly id: number;
  readonly persistentKey?: string;
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
  readonly zip?: string;
}

/** An invoice's balance is the sum of its jobs' balances. */
export type OwnInvoice = OfUser<Omit<Invoice, 'balance'>> & {
  readonly jobs: readonly (InvoiceJob & { readonly balance: number })[];
};

export type StoredPhoto = Omit<Photo, 'url'> & { readonly jobRequestId: number };
