/*
 * Pins down how stored approval limits become the form's choices and return to the stored form.
 * The first tests cover the amounts, the middle ones the exempt services, and the last table the
 * merge of a manager's changes with a record that a colleague may have changed meanwhile.
 */
import {
  authorizedProducts,
  changedLimits,
  exemptEntries,
  limitsOf,
  offeredEntries,
  toChoices,
} from './approval-choices';

// 0.29 and 0.07 are here for their rounding: 0.29 * 100 is slightly below 29 and 0.07 * 100
// slightly above 7.
it.each([
  { maximum: 100_000, allowedIncrease: 99.99, quotes: 'employees', increases: 'employees' },
  { maximum: 250, allowedIncrease: 0.29, quoteLimit: 250, increaseLimit: 29 },
  { maximum: 150.75, allowedIncrease: 0.07, quoteLimit: 150.75, increaseLimit: 7 },
  { maximum: 0, allowedIncrease: 0, quotes: 'master', increases: 'master' },
])('restores the saved choices: $maximum, $allowedIncrease', ({ maximum, allowedIncrease, ...choices }) => {
  const read = toChoices({ maximum, allowedIncrease });
  expect(read).toMatchObject(choices);
  expect(limitsOf(read)).toEqual({ maximum, allowedIncrease });
});

it('reads a limit that comes as a text', () => {
  const criteria = { maximum: '1,250.50', allowedIncrease: '0.25' } as object;
  expect(limitsOf(toChoices(criteria))).toEqual({ maximum: 1250.5, allowedIncrease: 0.25 });
});

it('saves whole percents', () => {
  // `toChoices()` alone gives 'master', for which the limit is ignored and 0 is saved, so the
  // approver has to be set too.
  const choices = { ...toChoices(), increases: 'above limit', increaseLimit: 12.7 } as const;
  expect(limitsOf(choices).allowedIncrease).toBe(0.12);
});

describe('exempt services', () => {
  // Option 5 stands for two products, option 6 for none.
  const options = [
    { optionId: 5, productId: 51 },
    { optionId: 5, productId: 52 },
    { optionId: 6, productId: 0 },
  ];
  const oil = { name: 'Oil Change', productId: 12 };
  const brakes = { name: 'Brakes', productId: 0, optionId: 5 };
  const entries = [oil, brakes, { name: 'Nothing to book', productId: 0, optionId: 6 }];

  it('are offered only if they stand for a product', () => {
    expect(offeredEntries(entries, options)).toEqual([oil, brakes]);
  });

  it('include all products of their options', () => {
    // "x" is no number and is dropped. No entry has product 52 itself, but it belongs to option 5,
    // which leads to the brakes.
    expect(exemptEntries('12,x,52', entries, options)).toEqual([oil, brakes]);
    // Entries with a product of their own come first, whatever the order passed in.
    expect(authorizedProducts([brakes, oil], options)).toBe('12,51,52');
    expect(exemptEntries('0', entries, options)).toEqual([]);
    expect(authorizedProducts([], options)).toBe('0');
  });
});

const shown = { maximum: 450, allowedIncrease: 0.1, authorizedProducts: '12' };
it.each([
  ['only the percentage', { allowedIncrease: 0.2 }, { maximum: 100 }, { allowedIncrease: 0.2 }],
  [
    'one more exception, and a colleague has withdrawn another',
    { authorizedProducts: '12,7' },
    { authorizedProducts: '51' },
    { authorizedProducts: '51,7' },
  ],
  [
    'both to no limit',
    { maximum: 100_000, allowedIncrease: 99.99 },
    {},
    { maximum: 100_000, allowedIncrease: 99.99, authorizedProducts: '0' },
  ],
  [
    'one to no limit, and a colleague has limited the other',
    { maximum: 100_000 },
    { allowedIncrease: 0.3 },
    { maximum: 100_000 },
  ],
])('sends only what a manager has changed: %s', (_, chosen, stored, sent) => {
  // In the second row 12 was shown and is still chosen, but it is not sent again, since the stored
  // record has lost it; only 7 is new.
  expect(changedLimits(shown, { ...shown, ...chosen }, { ...shown, ...stored })).toEqual(sent);
});
