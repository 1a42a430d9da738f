import type { PaymentMethod } from '../../core/records/payment-method';
import type { UserRole } from '../../core/records/user-role';
import { isEmpty } from '../../core/utilities/emptiness';

/**
 * Answers whether the selected role may make this the default payment method. It may do so only in its own part of the
 * organisation.
 */
export function mayBecomeDefault(method: PaymentMethod, role: UserRole | null): boolean {
  if (method.preferred || method.vehicleId || !role?.roleACL?.modifyPaymentDetailByManagers) return false;
  const { orgContext } = role;
  return (
    isEmpty(orgContext) ||
    (method.organizationId === orgContext.organizationId &&
      method.regionId === orgContext.regionId &&
      method.hubId === orgContext.hubId)
  );
}
