import { TestBed } from '@angular/core/testing';
import { ConstantsService } from '../../../core/constants.service';
import type { CatalogEntry } from '../../../core/records/service-item';
import { DynamicCatalogEntryService } from './dynamic-catalog-entry.service';

const withOption = (option: object): Partial<CatalogEntry> => ({ productId: 0, options: [{}, option] });

it.each<[string, Partial<CatalogEntry>]>([
  ['standard', { productId: 38 }],
  ['options', withOption({ productId: 38 })],
  ['package', withOption({ bundle: true })],
  ['package', { productId: 105, bundle: true }],
  ['tires', { productId: 4019, bundle: true }],
  ['transmission', withOption({ productId: 4021 })],
  ['detailing', withOption({ productId: 4025 })],
  ['towing', { productId: 51 }],
  // The panel for this product offers options, but the entry has none.
  ['standard', { productId: 4020 }],
  // Some product constants are undefined. They must not match an entry without a product id.
  ['standard', {}],
])('the panel "%s" asks about the entry %j', (panel, entry) => {
  TestBed.inject(ConstantsService).updateProductIds({ TOWING: 51 });
  expect(TestBed.inject(DynamicCatalogEntryService).panelOf({ name: 'Service', ...entry })).toBe(panel);
});
