/*
 * Follows targets from the backend's text to the address of a page, including malformed
 * parameters, missing ids and an unknown name.
 */
import { addressOfNamedPage, readTarget } from './link-target';

describe('The target of a link', () => {
  it.each([
    ['/account?promo=SPRING', null, '/account', { promo: 'SPRING' }],
    ['/account?a=b=c&d&e=f%20g?h=i', '9', '/account', { value: '9', e: 'f%20g' }],
    ['/account?value=1', '9', '/account', { value: '1' }],
  ])('%s with the value %s', (target, value, destination, params) => {
    // `a=b=c` and `d` drop out because they do not split into exactly two parts, and everything
    // from the second `?` on is lost.
    expect(readTarget(target, value)).toEqual({ destination, params });
  });

  it.each([
    ['app.activeappointment?jobId=5', '/appointments/5?jobId=5&active=true'],
    ['app.ratemechanic?jobId=5', '/appointments/5/mechanic/rate'],
    ['app.ratemechanic', '/appointments'],
    ['app.servicehistory?jobId=../5', '/history/..%2F5'],
    ['app.quotes', '/quotes'],
    ['app.quotes?jobRequestId=42', '/quotes/42'],
    ['app.settings', '/'],
  ])('%s is the page %s', (target, address) => {
    // An id is encoded, so `../5` stays one segment and cannot change the path.
    expect(addressOfNamedPage(readTarget(target, '9'))).toBe(address);
  });
});
