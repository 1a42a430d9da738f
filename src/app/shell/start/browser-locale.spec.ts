/*
 * Checks the chosen locale by the number it writes: "tlh" has no formats in the list and falls
 * back to American English.
 */
import { formatNumber } from '@angular/common';
import { browserLocale } from './browser-locale';

describe('browserLocale', () => {
  afterEach(() => vi.restoreAllMocks());

  it.each([
    ['en-GB', '1,234.5'],
    ['de-AT', '1.234,5'],
    ['tlh', '1,234.5'],
  ])('%s writes %s', async (language, text) => {
    vi.spyOn(navigator, 'language', 'get').mockReturnValue(language);
    expect(formatNumber(1234.5, await browserLocale())).toBe(text);
  });
});
