/*
 * Checks that a market's key and its code lead to the same label and code.
 */
import { convertMarketStringToCode, convertMarketStringToUpperCase } from './markets';

describe('markets', () => {
  // ORL is no code in `marketCodes`, so `MARKETS` turns it into orange_county, which gives SNA.
  it.each([
    ['seattle', 'Seattle', 'SEA'],
    ['SEA', 'Seattle', 'SEA'],
    ['orange_county', 'Orange County', 'SNA'],
    ['ORL', 'Orange County', 'SNA'],
    ['OUT', '', 'OUT'],
    ['nowhere', '', ''],
  ])('knows the market %s by its key and its code', (market, label, code) => {
    expect(convertMarketStringToUpperCase(market)).toBe(label);
    expect(convertMarketStringToCode(market)).toBe(code);
  });
});
