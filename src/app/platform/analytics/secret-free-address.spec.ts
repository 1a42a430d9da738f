/*
 * Checks withoutSecrets by pairs of an address and its expected form. Only whole parameter names
 * count, so `text=tokens` stays, and a removal leaves no stray `?` or `&` at the end.
 */
import { withoutSecrets } from './secret-free-address';

describe('withoutSecrets', () => {
  it.each([
    ['/loginas?t=SECRET&jobId=12', '/loginas?jobId=12'],
    ['/promo?zip=98101&token=SECRET', '/promo?zip=98101'],
    ['/promo?token=SECRET&t=SECRET#top', '/promo#top'],
    ['/dynamic/SECRET?v=9', '/dynamic/:token?v=9'],
    ['#/loginas/SECRET/77?t=SECRET', '#/loginas/:token/77'],
    ['/book?text=tokens&start=1#vehicle', '/book?text=tokens&start=1#vehicle'],
  ])('turns %s into %s', (address, expected) => expect(withoutSecrets(address)).toBe(expected));
});
