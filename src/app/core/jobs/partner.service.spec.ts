/*
 * Checks which services may share a booking and which jobs count as battery jobs, calling the real
 * `PartnerService` with plain objects. Product ids are set in `ConstantsService` before each test,
 * since the service compares against those.
 */
import { TestBed } from '@angular/core/testing';
import { ConstantsService } from '../constants.service';
import { PartnerService } from './partner.service';

const oil = { productId: 21 };
const battery = { productId: 31 };
/**
 * The partner flag sits one level down, in `service`. `battery` has the same id 31 without it and
 * stays ordinary.
 */
const partnersBattery = { productId: 31, service: { partner: true } };
const detailing = { productId: 4008, productGroup: 'Detail' };
/**
 * Upper case on purpose: groups are compared in lower case.
 */
const tyres = { productId: 4018, productGroup: 'PARTNER' };

describe('PartnerService', () => {
  let partners: PartnerService;

  beforeEach(() => {
    TestBed.inject(ConstantsService).updateProductIds({
      BATTERY_REPLACEMENT: 31,
      QVB_BATTERY_REPLACEMENT: 62,
      RAVEVAV_USED_CAR_INSPECTION: 61,
    });
    partners = TestBed.inject(PartnerService);
  });

  it.each([
    ['anything to an empty cart', detailing, [], true],
    ['ordinary services', battery, [oil], true],
    ['a special one to ordinary ones', detailing, [oil], false],
    ['an ordinary one to a special one', oil, [tyres], false],
    ['a second special one', detailing, [detailing], false],
    ["a partner's battery to others", partnersBattery, [oil], false],
  ])('combines %s', (_, candidate, checked, expected) => {
    expect(partners.isCombinableService(candidate, checked)).toBe(expected);
  });

  // Product 31 counts only with a `partnerId` above 0, hence the last two rows differ; product 62
  // needs no `partnerId`.
  it.each([
    ['its own product', { services: [{ productId: 62, partner: true }] }, true],
    ['a saved job', { services: [{ serviceCodeDetail: { productId: 62, partner: true } }] }, true],
    ["a partner's battery", { services: [{ productId: 31, partner: true }], partnerId: 5 }, true],
    ['the same without a partner', { services: [{ productId: 31, partner: true }], partnerId: 0 }, false],
  ])('recognises a battery job by %s', (_, job, expected) => expect(partners.isQvb(job)).toBe(expected));
});
