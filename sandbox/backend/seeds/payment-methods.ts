/*
 * Lists the cards on file for some of the sample users, each built from the same template and then
 * adjusted.
 */
import { PAYMENT_TYPE } from '../../../src/app/core/constants/users.ts';
import type { PaymentMethod } from '../../../src/app/core/records/payment-method.ts';

/**
 * A card is preferred and not in use unless the caller overrides it. The year is always two ahead
 * of the current one, so these cards do not expire as time passes.
 */
const card = (
  id: number,
  userId: number,
  cardType: number,
  last4: string,
  cardholder: string,
): PaymentMethod => ({
  id,
  userId,
  paymentType: PAYMENT_TYPE.CREDITCARD,
  typeName: 'Credit Card',
  cardType,
  last4,
  cardholder,
  expMonth: 8,
  expYear: new Date().getFullYear() + 2,
  preferred: true,
  vehicleId: 0,
  inUse: false,
  inUseMember: false,
});

/**
 * The overrides stand after the spread, because the later value wins.
 */
export const paymentMethods = (): readonly PaymentMethod[] => [
  { ...card(1, 1001, 1, '4242', 'Casey Lindgren'), inUse: true },
  { ...card(2, 1001, 2, '5100', 'Casey Lindgren'), preferred: false },
  card(5, 1007, 1, '3005', 'Iris Nakamura'),
  card(11, 2001, 1, '1881', 'Marisol Reyes'),
  card(31, 2004, 1, '4077', 'Rosa Delgado'),
  {
    ...card(21, 2002, 4, '0005', 'Theo Brandt'),
    organizationId: 501,
    regionId: 11,
    hubId: 0,
  },
];
