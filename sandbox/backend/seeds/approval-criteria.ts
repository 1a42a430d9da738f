/*
 * Seeds two records with the same limits, one for the fleet master's employees and one, under
 * `ORGANIZATION`, for employees of an organisation.
 */
import type { ApprovalCriteria } from '../../../src/app/core/records/approval-criteria.ts';
import { accounts } from '../../accounts.ts';
import type { Saved } from '../../table.ts';

/** The `masterUserId` in the limits for employees of an organisation. */
export const ORGANIZATION = 0;

/**
 * Both records spread this object, so a change here alters both.
 */
const limits = { maximum: 450, allowedIncrease: 0.1, authorizedProducts: '0' };

export const approvalCriteria: readonly Saved<ApprovalCriteria>[] = [
  { id: 1, masterUserId: accounts.fleetMaster.userId, ...limits },
  { id: 2, masterUserId: ORGANIZATION, ...limits },
];
