/*
 * Decides whether a fleet's booking has to be approved, and lets the fleet's master read and
 * change the limits for that. The limits are a highest total and a list of exempt products, kept
 * in one record per master. The products to choose from come from the catalog, without the entries
 * that are not for fleets.
 */
import type { ApprovalCriteria } from '../../src/app/core/records/approval-criteria.ts';
import type { Call, Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import { ORGANIZATION } from './seeds/approval-criteria.ts';
import { entries } from './seeds/catalog/services.ts';

/** An entry with several services has no product of its own. Its options have one each, and name the entry. */
const exemptable = entries
  .filter(({ fleet }) => fleet !== false)
  .map(({ name, services }, index) => ({
    entry:
      services.length > 1
        ? { name, productId: 0, optionId: index + 1 }
        : { name, productId: services[0].productId, optionId: 0 },
    options:
      services.length > 1
        ? services.map((service) => ({
            name: service.name,
            productId: service.productId,
            optionId: index + 1,
          }))
        : [],
  }));

/** Without limits of its own, a fleet approves everything. */
const none = { maximum: 0, authorizedProducts: '0' };

/** Returns whether a booking of a fleet's employee needs an approval first. */
export function needsApproval(
  { total, productIds }: { readonly total: number; readonly productIds: readonly number[] },
  { records, user }: Call & Partial<UserCall>,
): boolean {
  // Customers without a fleet, visitors who aren't signed in and the master never need an
  // approval.
  if (!user?.fleet || user.master) return false;
  // An employee without a master falls under the limits of the organisation.
  const limits = records.approvalCriteria.find(
    ({ masterUserId }) => masterUserId === (user.masterUserId ?? ORGANIZATION),
  );
  const { maximum, authorizedProducts } = limits ?? none;
  // The list is saved as text: "12,15" becomes the numbers 12 and 15.
  const exempt = new Set(authorizedProducts.split(',').map(Number));
  // Both must hold. With a maximum of 100 and product 12 exempt, a total of 120 for 12 and 30
  // needs an approval; 120 for 12 alone doesn't, nor does 100 for 30.
  return total > maximum && !productIds.every((id) => exempt.has(id));
}

export const approvals: Operations = {
  '/job/getapprovalcriteria': forUser(({ masterUserId }: { masterUserId: number }, { records, user }) => {
    if (masterUserId !== user.id || !user.master) return refused('ACCESS_DENIED', 'Only for the master.');
    return done({
      approvalCriteria: records.approvalCriteria.find((one) => one.masterUserId === masterUserId),
      catalogEntryRecordList: exemptable.map(({ entry }) => entry),
      catalogOptionRecordList: exemptable.flatMap(({ options }) => options),
    });
  }),

  '/job/updateapprovalcriteria': forUser(({ id: _, ...criteria }: ApprovalCriteria, { records, user }) => {
    // A master can save only limits of their own. The `id` in the call is ignored, and the record
    // is found by its master, so saving again changes it instead of adding a second.
    if (criteria.masterUserId !== user.id || !user.master)
      return refused('ACCESS_DENIED', 'Only for the master.');
    const known = records.approvalCriteria.find(({ masterUserId }) => masterUserId === user.id);
    if (known) records.approvalCriteria.change(known.id, criteria);
    else records.approvalCriteria.add(criteria);
    return done();
  }),
};
