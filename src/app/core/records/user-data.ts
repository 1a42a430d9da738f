import type { Location } from './location';
import type { OrgScope } from './org-scope';
import type { PaymentMethod } from './payment-method';
import type { UserRole } from './user-role';
import type { Vehicle } from './vehicle';

export interface Contact {
  readonly id: number;
  readonly displayName: string;
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
}

/** The signed-in user's record. Without an id, nobody is signed in, and it contains what is known about the visitor. */
export interface UserData extends OrgScope {
  readonly id?: number;
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
  readonly phoneE164?: string;
  readonly countryCode?: string;
  readonly zip?: string;
  readonly state?: string;
  readonly market?: string;
  readonly company?: string;
  readonly avatarUrl?: string;
  readonly fleet?: boolean;
  readonly master?: boolean;
  readonly masterUserId?: number;
  readonly orgType?: number;
  readonly orgConfig?: Readonly<Record<string, string>>;
  readonly roles?: readonly UserRole[];
  readonly sharedAccount?: boolean;
  readonly partnerId?: number;
  readonly prospectId?: number;
  readonly customerType?: string;
  readonly status?: number;
  readonly membershipCode?: number;
  readonly memberId?: number;
  readonly signupDate?: string;
  readonly vehicles?: readonly Vehicle[];
  readonly locations?: readonly Location[];
  readonly locationId?: number;
  readonly contacts?: readonly Contact[];
  readonly paymentMethods?: readonly PaymentMethod[];
  readonly referralSource?: string;

  // Fields that the client adds to the backend's record.
  readonly provider?: boolean;
  readonly prevaloMember?: boolean;
  /** The user is an administrator, and can switch to other accounts. */
  readonly overlord?: boolean;
  /** The full name of the account that an administrator switched to. */
  readonly currentAccountName?: string;
}

/** An account to which an administrator can switch. */
export interface ManagedAccount extends Pick<UserData, 'firstName' | 'lastName' | 'email'> {
  readonly id: number;
}
