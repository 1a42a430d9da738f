import { TestBed } from '@angular/core/testing';
import { UtilitiesService } from './utilities.service';

describe('UtilitiesService', () => {
  const utilitiesService = () => TestBed.inject(UtilitiesService);

  it('lets an empty telephone number pass only where a form asks', () => {
    expect(utilitiesService().phoneNumberCheck('')).toBe(true);
    expect(UtilitiesService.phoneNumberCheck('')).toBe(false);
    for (const [number, complete] of [['(206) 555-0100', true] as const, ['206 555 010', false] as const]) {
      expect(utilitiesService().phoneNumberCheck(number)).toBe(complete);
      expect(UtilitiesService.phoneNumberCheck(number)).toBe(complete);
    }
  });

  it('makes passwords that satisfy the sign-up rules', () => {
    for (let attempt = 0; attempt < 200; attempt++) {
      const password = utilitiesService().generatePassword();
      expect(password).toMatch(/^(?=.*\d)(?=.*[A-Z])(?=.*[a-z])(?=.*[@#$!%*?&])[\w@#$!%*?&]{9}$/);
    }
  });

  it('offers "Other" last among the referral sources', () => {
    const sources = utilitiesService().getRandomizeReferralSources();
    expect(new Set(sources).size).toBe(13);
    expect(sources.at(-1)).toBe('Other');
  });

  it.each([
    ['seattle', 'Seattle', 'SEA'],
    ['SEA', 'Seattle', 'SEA'],
    ['orange_county', 'Orange County', 'SNA'],
    ['ORL', 'Orange County', 'SNA'],
    ['OUT', '', 'OUT'],
    ['nowhere', '', ''],
  ])('knows the market %s by its key and its code', (market, label, code) => {
    expect(utilitiesService().convertMarketStringToUpperCase(market)).toBe(label);
    expect(utilitiesService().convertMarketStringToCode(market)).toBe(code);
  });

  it.each([
    [{ type: 'goodBadUgly', value: '3 - worn' }, 'red'],
    [{ type: 'yesNoNa', value: 2 }, 'yellow'],
    [{ type: 'yesNoNa', value: 4 }, ''],
    [{ type: 'range', value: '7', goodThreshold: 6, badThreshold: 3 }, 'green'],
    [{ type: 'range', value: 3, goodThreshold: 6, badThreshold: 3 }, 'yellow'],
    [{ type: 'range', value: 9 }, 'red'],
    [{ type: 'boolean', value: 'false' }, 'red'],
    [{ type: 'boolean', value: 1 }, 'green'],
    [{ type: 'radio', value: 1 }, ''],
  ])('puts the checklist answer %j into "%s"', (item, category) => {
    expect(UtilitiesService.getChecklistItemCategory(item)).toBe(category);
  });

  it('gives each service of a partner a request of its own', () => {
    const tires = { code: 1, partner: true };
    const custom = { code: 100, serviceCode: 100, notes: 'It rattles.' };
    const oil = { code: 7, serviceCode: 7, notes: 'ignored' };
    const requests = utilitiesService().separatePartnerJobRequests({
      id: 5,
      services: [custom, tires, oil],
    });
    expect(requests).toEqual([
      { id: 5, services: [tires], serviceCodes: [1], notes: '', partner: true, status: 5 },
      {
        id: 5,
        services: [custom, oil],
        serviceCodes: [100, 7],
        notes: 'It rattles.',
        partner: false,
        status: 5,
      },
    ]);
  });
});
