/*
 * Checks that a hand-written text is read alike in a path segment, a query parameter and the
 * fragment.
 */
import { MendingUrlSerializer } from './mending-url-serializer';

// In "caf%E9%20noir" the lone %E9 is no valid UTF-8 and stays as written, while the %20 still
// becomes a space.
it.each([
  ['20%off', '20%off'],
  ['50%deal', '50%deal'],
  ['100%', '100%'],
  ['caf%E9%20noir', 'caf%E9 noir'],
  ['caf%C3%A9%20%E2%82%AC', 'café €'],
])('reads %s as %s', (written, read) => {
  const { root, queryParams, fragment } = new MendingUrlSerializer().parse(
    `/promo/${written}?code=${written}#${written}`,
  );
  expect(root.children['primary'].segments[1].path).toBe(read);
  expect(queryParams).toEqual({ code: read });
  expect(fragment).toBe(read);
});
