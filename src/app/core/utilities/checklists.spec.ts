/*
 * Runs a table of sample answers through the classifier: a text counts by its leading number, so
 * "3 - worn" gives the third colour, and a range without thresholds compares with NaN, which makes
 * even 9 red.
 */
import { getChecklistItemCategory } from './checklists';

describe('getChecklistItemCategory', () => {
  it.each([
    [{ type: 'goodBadUgly', value: '3 - worn' }, 'red'],
    [{ type: 'yesNoNa', value: 2 }, 'yellow'],
    [{ type: 'yesNoNa', value: 4 }, ''],
    [{ type: 'range', value: '7', goodThreshold: 6, badThreshold: 3 }, 'green'],
    [{ type: 'range', value: 3, goodThreshold: 6, badThreshold: 3 }, 'yellow'],
    [{ type: 'range', value: 9 }, 'red'],
    [{ type: 'range', goodThreshold: 6, badThreshold: 3 }, ''],
    [{ type: 'boolean', value: 'false' }, 'red'],
    [{ type: 'boolean', value: 1 }, 'green'],
    [{ type: 'radio', value: 1 }, ''],
  ])('puts the checklist answer %j into "%s"', (item, category) => {
    expect(getChecklistItemCategory(item)).toBe(category);
  });
});
