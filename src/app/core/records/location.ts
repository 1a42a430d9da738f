import type { OrgScope } from './org-scope';

/** The place where a vehicle stands while it is serviced. */
export interface Location extends OrgScope {
  readonly id?: number;
  readonly userId?: number;
  readonly address?: string;
  readonly city?: string;
  readonly state?: string;
  readonly zip?: string;
  readonly country?: string;
  readonly latitude?: number;
  readonly longitude?: number;
  /** The name of its location type. */
  readonly label?: string;
  /** The name of its parking type. */
  readonly type?: string;
  readonly notes?: string;
  readonly keyDetails?: string;
  /** What was entered with the place. It also becomes the account's (`UserData.phone`), which the technician calls. */
  readonly phone?: string;
  readonly countryCode?: string;
  /** The customer confirmed an address that the backend cannot validate. */
  readonly override?: boolean;
  readonly shared?: boolean;
  readonly market?: string;
  /** On certain days a technician comes there for diagnoses. Then customers can choose between more start times. */
  readonly isDiagDay?: boolean;
  readonly updateDate?: string;
}
