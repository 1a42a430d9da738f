/*
 * The order is random, so the test checks only the number of distinct sources and the last one.
 */
import { getRandomizeReferralSources } from './referral-sources';

describe('getRandomizeReferralSources', () => {
  it('offers "Other" last among the referral sources', () => {
    const sources = getRandomizeReferralSources();
    expect(new Set(sources).size).toBe(13);
    expect(sources.at(-1)).toBe('Other');
  });
});
