/*
 * Calls the functions that build the rows directly, without rendering a component. `read` flattens
 * each row to "label: value", so that a whole breakdown can be compared as a list of texts. The
 * cases cover the extras, the services, the totals and the split between payers.
 */
import type { QuoteTransaction } from '../../core/records/quote';
import { extraRows, Money, payerRows, serviceRows, totalRows, withoutSalesTax } from './breakdown-rows';
import type { PriceRow } from './price-rows.component';

/**
 * Leaves the amount as it comes, so the tests can tell a given "1,249.00" with its comma from a
 * calculated "1249.00".
 */
const money: Money = (amount) => `$${amount}`;
const read = (rows: readonly PriceRow[]) => rows.map(({ label, value }) => `${label}: ${value}`);

const tax = { name: 'Sales Tax', total: '1.50' };
const supplies = { name: 'Shop supplies', description: 'rags', hasDescription: true, total: '2.00' };

it.each<[string, QuoteTransaction, string[]]>([
  [
    'the sales tax',
    { txnDetails: [tax, supplies], miscTotal: '3.50' },
    ['Shop supplies - rags: $2.00', 'Extras total: $2.00'],
  ],
  [
    'the sales tax of a sum with a comma',
    { txnDetails: [tax, { ...supplies, total: '1,249.00' }], miscTotal: '1,250.50' },
    ['Shop supplies - rags: $1,249.00', 'Extras total: $1249.00'],
  ],
  ['a tax that was all', { txnDetails: [tax], miscTotal: '1.50' }, []],
  ['a tax without a sum', { txnDetails: [tax, supplies] }, []],
  [
    'only the first entry with exactly this name',
    { txnDetails: [{ ...tax, name: 'sales tax' }, tax, { ...tax }], miscTotal: '4.50' },
    ['sales tax: $1.50', 'Sales Tax: $1.50', 'Extras total: $3.00'],
  ],
])('removes %s from the extras', (_, transaction, expected) => {
  expect(read(extraRows(withoutSalesTax(transaction), money))).toEqual(expected);
});

it('counts parts and labor, but neither fixed prices nor diagnoses', () => {
  // The "Fixed Price" entry is replaced by its own lines, of which the one for 0.00 has no amount.
  // The service total is that of the four entries, 9 + 80 + 5 + 95.
  const rows = serviceRows(
    {
      svcDetails: [
        {
          name: 'Fixed Price',
          total: '9.00',
          lineDetails: [
            { name: 'Oil', total: '9.00' },
            { name: 'Check', total: '0.00' },
          ],
        },
        { name: 'Pads', quality: 'OEM', type: 'front', quantity: 2, total: '80.00' },
        { name: 'Parts', quantity: 3, total: '5.00' },
        { name: 'Inspection', productId: 10, quantity: 1, total: '95.00' },
      ],
      svcTotal: '189.00',
    },
    money,
  );
  expect(read(rows)).toEqual([
    'Oil: $9.00',
    'Check: ',
    'Pads - OEM - front ×\u00a02: $80.00',
    'Parts: $5.00',
    'Inspection: $95.00',
    'Service total: $189.00',
  ]);
});

it('shows totals of 0 only if somebody else has paid', () => {
  const nothing = { subTotal: '0.00', tax: '0.00', txnTotal: '0.00' };
  expect(totalRows(nothing, money)).toEqual([]);
  expect(read(totalRows({ ...nothing, hasAltPayer: true }, money))).toEqual([
    'Subtotal: $0.00',
    'Tax: $0.00',
    'Total: $0.00',
  ]);
  const details = {
    hasAltPayer: true,
    altPayer: 'Wardelle Warranty',
    altTotal: '90.00',
    customerTotal: '10.00',
  };
  // `warrantyCoverage` adds a row of its own in front, and the next row takes its label from
  // `altPayer`.
  expect(read(payerRows({ ...details, warrantyCoverage: '90.00' }, money))).toEqual([
    'Warranty Coverage Total: $90.00',
    'Wardelle Warranty Subtotal: $90.00',
    'Customer Pays: $10.00',
  ]);
});
