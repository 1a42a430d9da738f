/*
 * Tests when an entry counts as selected: the cart must hold one of its services, checked and with
 * the same service code.
 */
import type { CatalogEntry, ServiceItem } from '../../core/records/service-item';
import { isSelected } from './chosen-entries';

const diagnosticId = 10;
const oil: ServiceItem = { productId: 38, serviceCode: 201 };
/**
 * Noise and Leak share this service, so product and code can't tell them apart. Only the entry's
 * name at the start of the cart's service name does.
 */
const diagnosis: ServiceItem = { productId: diagnosticId, serviceCode: 140 };
const oilChange: CatalogEntry = {
  name: 'Oil Change',
  options: [{ service: { productId: 7 } }, { service: oil }],
};

it.each<[boolean, CatalogEntry, ServiceItem]>([
  [true, oilChange, { ...oil, checked: true }],
  [false, oilChange, { ...oil, checked: false }],
  [false, oilChange, { ...oil, serviceCode: 202, checked: true }],
  [true, { name: 'Noise', service: diagnosis }, { ...diagnosis, name: 'Noise - Diagnostic', checked: true }],
  [false, { name: 'Leak', service: diagnosis }, { ...diagnosis, name: 'Noise - Diagnostic', checked: true }],
])('answers %s for the entry %j if the cart holds %j', (selected, entry, service) => {
  expect(isSelected(entry, [service], diagnosticId)).toBe(selected);
});
