/*
 * Feeds decodeToken claims in mixed JSON types and compares the normalised result, an id number
 * and three flags, with the second half of each row.
 */
import { tokenOf } from './session.testing';
import { decodeToken } from './token-claims';

// A missing claim counts as unset, as admin does in the second row.
it.each([
  [{ sidekick: '12', provider: 'true', overlord: '1', admin: true }, [12, true, true, true]],
  [{ sidekick: 12, provider: 1, overlord: 'yes' }, [12, true, true, false]],
  [{ sidekick: '0', provider: 'false', overlord: 'False', admin: '0' }, [0, false, false, false]],
  [{ sidekick: 'false', provider: 0, overlord: '', admin: null }, [0, false, false, false]],
])('understands the claims %o, whatever types they have', (claims, meant) => {
  const { sidekick, provider, overlord, admin } = decodeToken(tokenOf(claims));
  expect([sidekick, provider, overlord, admin]).toEqual(meant);
});
