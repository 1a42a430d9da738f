import { REFERRAL_SOURCES } from '../constants/users';
import { shuffled } from './random';

/** The answers to how a customer heard about us, in an order that favours none. */
export function getRandomizeReferralSources(): string[] {
  return [...shuffled(REFERRAL_SOURCES), 'Other'];
}
