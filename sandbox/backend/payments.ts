/*
 * Keeps the payment methods of a user and of the employees they manage. No gateway is involved:
 * the text of the nonce decides which card is added or how it is refused. The handlers that touch
 * stored cards first work out whose cards they are. The preferred flag is moved in one function,
 * which sets it on one card and clears it on the owner's others.
 */
import { PAYMENT_TYPE } from '../../src/app/core/constants/users.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import type { PaymentMethod } from '../../src/app/core/records/payment-method.ts';
import { ownValue } from '../../src/app/core/utilities/records.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';

interface NewCard extends OrgScope {
  /**
   * If this is absent, the card belongs to the user who sends the request.
   */
  readonly userId?: number;
  /** Says which card it stands for: "visa-1111-12-2030". */
  readonly nonce: string;
  readonly cardholder: string;
  readonly preferred?: boolean;
}

const cardTypes: Readonly<Record<string, number>> = { visa: 1, mastercard: 2, discover: 3, amex: 4 };

/** Cards that are refused, by their last four digits. */
const refusals = {
  '0002': refused('PAYMENTERROR_ADDMETHOD', 'The card was declined.'),
  '0119': refused('PAYMENTERROR_ADDMETHOD_NUM', 'The card number is wrong.'),
  '0127': refused('PAYMENTERROR_ADDMETHOD_CVV', 'The security code is wrong.'),
};

/** Returns the card's owner if the user may manage their cards: this is the user, or an employee. */
function ownerOf(userId: number | undefined, { records, user }: UserCall): number | undefined {
  // An id outside the user and their team finds nobody and gives undefined. Adding, updating and
  // removing then refuse, while listing finds no cards.
  return [user, ...records.team(user, {})].find(({ id }) => id === (userId ?? user.id))?.id;
}

const notYours = () => refused('ACCESS_DENIED', 'This is not one of your payment methods.');

function addCard({ nonce, cardholder, preferred, ...body }: NewCard, call: UserCall) {
  const userId = ownerOf(body.userId, call);
  if (!userId) return notYours();
  // "visa-1111-12-2030" gives the brand visa, the digits 1111, the month "12" and the year "2030",
  // all of them texts. If parts are absent, the brand and the digits become empty and the expiry
  // stays undefined.
  const [brand = '', last4 = '', expMonth, expYear] = nonce.split('-');
  // A refused card returns here, before anything is stored. Testing for own keys keeps inherited
  // names such as "toString" from counting as a refusal.
  if (Object.hasOwn(refusals, last4)) return refusals[last4 as keyof typeof refusals];

  const { organizationId, regionId, hubId } = body;
  // The card starts as not preferred even if the client wants it to be, because the flag may only
  // be set together with clearing it on the others.
  const added = call.records.paymentMethods.add({
    userId,
    organizationId,
    regionId,
    hubId,
    paymentType: PAYMENT_TYPE.CREDITCARD,
    typeName: 'Credit Card',
    cardType: ownValue(cardTypes, brand),
    last4,
    cardholder,
    expMonth,
    expYear,
    preferred: false,
    vehicleId: 0,
    inUse: false,
    inUseMember: false,
  });
  // The new card is in the table already, so a count of 1 means that it is the owner's first. It
  // then becomes the preferred one without being asked for.
  const isFirst = call.records.paymentMethods.filter((one) => one.userId === userId).length === 1;
  if (preferred || isFirst) prefer(added, call);
  // The card is read again because its preferred flag may have changed since it was added.
  return done({ paymentMethodId: added.id, paymentMethod: call.records.paymentMethods.get(added.id) });
}

/**
 * With cards 4 and 7 and a call for 7, card 4 is set to false and card 7 to true. Writing to all
 * of the owner's cards keeps two from being preferred at once.
 */
function prefer({ id, userId }: PaymentMethod, { records: { paymentMethods } }: UserCall): void {
  for (const one of paymentMethods.filter((other) => other.userId === userId)) {
    paymentMethods.change(one.id, { preferred: one.id === id });
  }
}

export const payments: Operations = {
  '/transaction/getclienttoken': forClient(() => done({ token: 'sandbox-gateway' })),

  '/transaction/getpaymentmethods': forUser(({ userId, ...scope }: OrgScope & { userId: number }, call) => {
    const { records, user } = call;
    const owner = ownerOf(userId, call);
    // The scope only matters within an organization. Users without one see all cards of the owner.
    const isSeen = user.organizationId ? records.isSeenBy(user, scope) : () => true;
    return done({
      paymentMethods: records.paymentMethods.filter((one) => one.userId === owner && isSeen(one)),
    });
  }),

  '/transaction/addpaymentmethod': forUser(addCard),

  '/transaction/updatepaymentmethod': forUser((changes: PaymentMethod, call) => {
    const current = call.records.paymentMethods.get(changes.id);
    // The owner is read from the stored card and not from the request, so a userId sent along has
    // no influence.
    if (!current || !ownerOf(current.userId, call)) return notYours();
    // To move the preference, the client names the new card. Sending false for the present one
    // changes nothing.
    if (changes.preferred) prefer(current, call);
    return done();
  }),

  '/transaction/removepaymentmethod': forUser(({ paymentMethodId }: { paymentMethodId: number }, call) => {
    const current = call.records.paymentMethods.get(paymentMethodId);
    if (!current || !ownerOf(current.userId, call)) return notYours();
    // A card that an open appointment depends on has to stay until it is no longer in use.
    if (current.inUse) return refused('PAYMENTERROR_INUSE_JOB', 'An open appointment is paid with it.');
    call.records.paymentMethods.remove(paymentMethodId);
    return done();
  }),

  '/transaction/verifypaymentmethod': forUser(() => done()),

  '/transaction/getusercredits': forUser((_, { records, user }) =>
    done({
      credits: [],
      creditTotal: 25,
      discounts: records.discounts.filter(({ userId }) => userId === user.id),
      referralCode: `${user.firstName}${user.id}`.toUpperCase(),
    }),
  ),
};
