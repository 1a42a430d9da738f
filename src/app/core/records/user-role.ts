import type { OrgScope } from './org-scope';

/** Where a role applies. */
export interface OrgContext extends Required<OrgScope> {
  readonly id: number;
}

export interface Region {
  readonly id: number;
  readonly name: string;
}

export interface Hub extends Region {
  readonly regionId: number;
}

export interface OrganizationDetails {
  readonly organization?: { readonly id: number };
  readonly regions?: readonly Region[];
  readonly hubs?: readonly Hub[];
}

/** What a role may do. A missing flag counts as false. */
export interface RoleAcl {
  readonly approveJobRequest?: boolean;
  readonly modifyVehicleDetailByManagers?: boolean;
  readonly modifyVehiclesDetails?: boolean;
  readonly modifyUserDetails?: boolean;
  readonly modifyPaymentDetailByManagers?: boolean;
  readonly findEmployeesDetails?: boolean;
}

export interface UserRole {
  readonly id: number;
  /** In camel case; shown split into words. */
  readonly roleName: string;
  readonly orgContext: OrgContext;
  readonly organizationDetails?: OrganizationDetails;
  readonly roleACL?: RoleAcl;
}
