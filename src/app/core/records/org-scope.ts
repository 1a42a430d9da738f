/** An organisation, or one region or hub of it. An id of 0, or a missing one, stands for all of them or for none. */
export interface OrgScope {
  readonly organizationId?: number;
  readonly regionId?: number;
  readonly hubId?: number;
}
