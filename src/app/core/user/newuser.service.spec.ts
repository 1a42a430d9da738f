/*
 * Checks that a damaged record on the device reads as null and that a reset spares the promo
 * codes.
 */
import { TestBed } from '@angular/core/testing';
import { NewuserService } from './newuser.service';

describe('NewuserService', () => {
  it("reads the visitor's data from the device, and removes all but the promo codes", () => {
    const newuserService = TestBed.inject(NewuserService);
    expect(newuserService.getProspectId()).toBeNull();
    newuserService.setProspectId(123);
    newuserService.setPromoCodes(['SPRING']);
    // This is not valid JSON, so reading it has to end in null, not in an exception.
    localStorage.setItem('prospect', '{damaged');

    expect(newuserService.getProspectId()).toBe(123);
    expect(newuserService.getProspect()).toBeNull();

    newuserService.resetAll();
    expect(newuserService.getProspectId()).toBeNull();
    expect(newuserService.getPromoCodes()).toEqual(['SPRING']);
  });
});
