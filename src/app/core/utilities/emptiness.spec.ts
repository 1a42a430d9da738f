/*
 * Checks which values count as empty, inside lists too.
 */
import { isEmpty } from './emptiness';

describe('isEmpty', () => {
  it.each([undefined, null, '', 'null', 0, NaN, false, [], [''], [null], ['null'], {}, new Date()])(
    'is true for %j',
    (value) => expect(isEmpty(value)).toBe(true),
  );

  // In a list, 0 counts as content; alone it is empty.
  it.each(['0', ' ', -1, true, [0], ['', ''], { id: undefined }])('is false for %j', (value) =>
    expect(isEmpty(value)).toBe(false),
  );
});
