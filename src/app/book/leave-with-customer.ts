import { leaveWithUser } from '../core/session/leave-with-user';

/** Nobody else may see what a customer has begun to book. */
export function leaveWithCustomer(isCustomers: () => boolean): void {
  leaveWithUser(
    isCustomers,
    'This happened in another tab, so the booking that you had started here was closed.',
  );
}
