/*
 * Runs mayBecomeDefault over a table of cards and roles, one test per row. Most refusals change a
 * single detail of a pair that is otherwise accepted, so each shows one condition at work.
 */
import type { PaymentMethod } from '../../core/records/payment-method';
import type { UserRole } from '../../core/records/user-role';
import { mayBecomeDefault } from './payment-rules';

const hub = { organizationId: 5, regionId: 2, hubId: 7 };
const manager: UserRole = {
  id: 1,
  roleName: 'hubManager',
  orgContext: { id: 1, ...hub },
  roleACL: { modifyPaymentDetailByManagers: true },
};
/**
 * The zeros stand for "no region" and "no hub". They match a card that lacks these ids, as a
 * missing id is compared as 0.
 */
const organizationManager = { ...manager, orgContext: { id: 2, organizationId: 5, regionId: 0, hubId: 0 } };
const card: PaymentMethod = { id: 1, vehicleId: 0, ...hub };

it.each<[string, PaymentMethod, UserRole | null, boolean]>([
  ['a card of the own hub', card, manager, true],
  ["the whole organisation's", { id: 1, organizationId: 5 }, organizationManager, true],
  ["another hub's", { ...card, hubId: 8 }, manager, false],
  ['the default already', { ...card, preferred: true }, manager, false],
  ["one vehicle's", { ...card, vehicleId: 3 }, manager, false],
  ['without a role', card, null, false],
  ['a role without the right', card, { ...manager, roleACL: {} }, false],
])('decides whether a card can become the default: %s', (_, method, role, expected) => {
  expect(mayBecomeDefault(method, role)).toBe(expected);
});
