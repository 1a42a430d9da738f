import type { Vehicle } from '../records/vehicle';
import type { ApiResponse } from '../requests/api-response';
import { isDone } from '../requests/reply-of';

/**
 * Returns a vehicle as the backend has it now, or null without a reply. A page may know more about it than the reply
 * says. A vehicle that is gone counts as inactive, like one that was removed.
 */
export function presentVehicle(
  known: Vehicle,
  reply: Partial<ApiResponse & { readonly vehicle?: Vehicle }>,
): Vehicle | null {
  if (!reply.responseCode) return null;
  const isGone = isDone(reply) && !reply.vehicle;
  return { ...known, ...reply.vehicle, ...(isGone && { inactive: true }) };
}
