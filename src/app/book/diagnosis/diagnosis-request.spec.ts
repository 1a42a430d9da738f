/*
 * Tests the order in which `diagnosedEntry` tries the decided product, the diagnosis for fleets,
 * the default and the pressed entry.
 */
import type { CatalogEntry } from '../../core/records/service-item';
import { diagnosedEntry } from './diagnosis-request';

const entry = (name: string, productId: number): CatalogEntry => ({
  name,
  productId,
  service: { productId },
});
/**
 * Two entries share product 10, which shows that the pressed one wins even if the catalog lists
 * the other first.
 */
const [noise, diagnostic, fleet, battery] = [
  entry('Noise', 10),
  entry('Diagnostic', 10),
  entry('Fleet Diagnostic', 12),
  entry('Battery', 31),
];
/**
 * Has options but no service of its own, so it can't be booked directly, even when product 40 is
 * decided.
 */
const brakes: CatalogEntry = { name: 'Brakes', productId: 40, options: [{ productId: 41 }] };

it.each<[string, CatalogEntry, readonly CatalogEntry[], number | undefined, boolean, string | undefined]>([
  ['the decided service', diagnostic, [diagnostic, battery], 31, false, 'Battery'],
  ['the default if the decided product is not offered', fleet, [diagnostic, fleet], 99, false, 'Diagnostic'],
  [
    'the default if the customer would have to choose among options',
    diagnostic,
    [brakes],
    40,
    false,
    'Diagnostic',
  ],
  ['the diagnosis for fleets if a fleet books', battery, [diagnostic, fleet], 99, true, 'Fleet Diagnostic'],
  ['the default if there is no decision', battery, [diagnostic, fleet], undefined, true, 'Diagnostic'],
  [
    'the pressed entry if several have the same product',
    noise,
    [diagnostic, noise],
    undefined,
    false,
    'Noise',
  ],
  ['the pressed entry if nothing else is offered', battery, [], undefined, false, 'Battery'],
  ['nothing if nothing can be booked', brakes, [], undefined, false, undefined],
])('books %s', (_, sku, catalog, productId, isFleet, name) => {
  // The default is always 10. For a fleet with decision 99, nothing matches 99, so the fleet entry
  // with product 12 is found before it.
  const request = { sku, catalog, defaultProductId: 10, context: { fleet: isFleet } };
  expect(diagnosedEntry(request, productId ? { productId, name: '' } : undefined)?.name).toBe(name);
});
