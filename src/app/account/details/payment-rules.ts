import type { OrgScope } from '../../core/records/org-scope';
import type { PaymentMethod } from '../../core/records/payment-method';
import type { UserRole } from '../../core/records/user-role';
import { isEmpty } from '../../core/utilities/emptiness';

const scopeIds = ['organizationId', 'regionId', 'hubId'] as const;

/**
 * Returns whether the selected role may make this the default payment method. It may do so only in its own part of the
 * organisation.
 */
export function mayBecomeDefault(method: PaymentMethod, role: UserRole | null): boolean {
  if (method.preferred || method.vehicleId || !role?.roleACL?.modifyPaymentDetailByManagers) return false;
  const scope: OrgScope = role.orgContext;
  return isEmpty(scope) || scopeIds.every((id) => (method[id] ?? 0) === (scope[id] ?? 0));
}
