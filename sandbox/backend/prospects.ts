/*
 * Takes down what a visitor tells before signing up, and answers small lookups about partners and
 * landing pages. All state sits in the tables of `records`, so a prospect or subscription stored
 * by one call is found by the next. A client keeps the `prospectId` it gets back and sends it
 * again, which updates the same prospect instead of adding another. Refusals come back as results
 * with a code.
 */
import { ownValue } from '../../src/app/core/utilities/records.ts';
import type { Operations } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';
import type { Prospect } from './record-types.ts';
import { landingPages } from './seeds/landing-pages.ts';

/** Records what visitors enter before they have an account, and what brought them here. */
export const prospects: Operations = {
  '/user/newprospect': forClient(
    (prospect: Omit<Prospect, 'id'> & { prospectId?: number }, { records, world }) => {
      // A visitor may enter a name or zip first, so the e-mail can be absent and the lookups then
      // get an empty string.
      const { email = '' } = prospect;
      // Not every employee of a fleet has a login.
      const isKnown = world.logins.byEmail(email)?.userId || records.users.find((one) => one.email === email);
      // This comes before the write, so a refused e-mail leaves no prospect behind.
      if (isKnown) {
        return refused('ACCOUNT_EXISTS', 'An account with this e-mail already exists.');
      }
      // An id of 0 stands for a visitor who is not recorded yet. When `change` gives back no
      // record, the next line adds one, so an outdated id also leads to a new prospect.
      const known = records.prospects.change(prospect.prospectId ?? 0, prospect);
      return done({ prospectId: (known ?? records.prospects.add(prospect)).id });
    },
  ),

  '/user/addreferral': forClient((_, { records }) =>
    done({ externalReferralId: records.referrals.add({}).id }),
  ),

  '/user/getpartnerid': forClient(({ company }: { company: string }) =>
    company === 'Tyrella' ? done({ partnerId: 1031 }) : refused('INVALID_VALUE', 'No partner has this name.'),
  ),

  '/user/getlandingpagedetail': forClient(({ url = '' }: { url?: string }) =>
    done({ landingPageDetail: ownValue(landingPages, url) }),
  ),

  '/user/updateadchannel': forUser(() => done()),

  '/user/subscribe': forClient(({ email }: { email?: string }, { records: { subscriptions } }) => {
    // The check comes before `add`, so subscribing twice with one address keeps a single record.
    if (email && subscriptions.find((one) => one.email === email)) {
      return refused('UNEXPECTED_ERROR', 'This e-mail is subscribed already.');
    }
    subscriptions.add({ email });
    return done();
  }),
  '/user/unsubscribe': forClient(({ email }: { email?: string }, { records: { subscriptions } }) => {
    // Removes every match, and succeeds also when the address was not subscribed.
    for (const one of subscriptions.filter((other) => other.email === email)) subscriptions.remove(one.id);
    return done();
  }),
};
