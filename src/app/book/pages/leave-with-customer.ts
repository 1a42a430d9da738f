import { leaveWithUser } from '../../core/session/leave-with-user';

/** Leaves a booking page when its customer's session ends: nobody else may see what the customer has begun to book. */
export function leaveWithCustomer(isCustomers: () => boolean): void {
  leaveWithUser(
    isCustomers,
    'This happened in another tab, so the booking that you had started here was closed.',
  );
}
