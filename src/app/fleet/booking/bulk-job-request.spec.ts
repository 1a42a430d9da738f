/*
 * Runs the two functions that change a vehicle's list of services against a small catalog. Each
 * table row gives a change, a starting list, the service to apply and the codes expected to be
 * checked afterwards, in order.
 */
import type { CatalogEntry } from '../../core/records/service-item';
import { ChosenService, withChosen, withToggled } from './bulk-job-request';

const synthetic: ChosenService = { serviceCode: 201, productId: 38 };
const diesel: ChosenService = { serviceCode: 206, productId: 67 };
const rotation: ChosenService = { serviceCode: 220, productId: 110 };
/**
 * Codes 201 and 206 are options of one entry and so exclude each other, while 220 has no options
 * and displaces nothing.
 */
const catalog: readonly CatalogEntry[] = [
  {
    name: 'Oil Change',
    options: [synthetic, diesel].map((service) => ({ productId: service.productId, service })),
  },
  { name: 'Tire Rotation', productId: 110, service: rotation },
];
const on = (service: ChosenService) => ({ ...service, checked: true });
const off = (service: ChosenService) => ({ ...service, checked: false });

it.each([
  ['replaces an option by another one', withChosen, [on(synthetic), on(rotation)], diesel, [220, 206]],
  ['replaces an option by a removed one', withToggled, [on(synthetic), off(diesel)], diesel, [206]],
  ['removes a service', withToggled, [on(diesel), on(rotation)], rotation, [206]],
  ['chooses a removed service again', withToggled, [on(diesel), off(rotation)], rotation, [206, 220]],
])('%s', (_, change, services, service, expected) => {
  // Removed services can remain in the list unchecked, so only checked ones are compared.
  const checked = change(services, service, catalog).filter((one) => one.checked);
  expect(checked.map(({ serviceCode }) => serviceCode)).toEqual(expected);
});

it('keeps the notes of a service that is chosen again', () => {
  // The service passed in has no notes, so they can only come from the entry already in the list.
  expect(withToggled([{ ...off(rotation), notes: 'Squeals' }], rotation, catalog)[0].notes).toBe('Squeals');
});
