/*
 * Checks which addresses a sign-in may lead back to, and that a refused one leaves the earlier
 * address in place.
 */
import { TestBed } from '@angular/core/testing';
import { ReturnAddress } from './return-address';

describe('ReturnAddress', () => {
  // '/loginsomewhere' is kept because a listed name counts only before a slash, "?", "#" or the
  // end.
  it.each([
    ['/appointments/5?page=2', true],
    ['/loginsomewhere', true],
    ['/login', false],
    ['/loginas?t=SECRET', false],
    ['/dynamic/SECRET', false],
    ['/activateaccount?t=SECRET', false],
    ['/resetpassword', false],
    ['/garage?token=SECRET', false],
    ['/newaccount/Dana', false],
    ['/site-maintenance', false],
    ['//example.com', false],
    ['/\\example.com', false],
  ])('%s: %s', (address, isKept) => {
    const returnAddress = TestBed.inject(ReturnAddress);
    returnAddress.set('/garage');
    returnAddress.set(address);
    expect(returnAddress.get()).toBe(isKept ? address : '/garage');
  });
});
