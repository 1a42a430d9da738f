/*
 * Pins down how raw message data is read, one row for each case: pages with and without a query,
 * the other requests, malformed destinations and data to ignore. The avatar row shows that later
 * question marks and equals signs stay in the value, and "constructor" that names inherited by
 * objects aren't taken for parameters.
 */
import { readDashboardMessage } from './dashboard-message';

it.each([
  ['webapp3__/fleet/quotes/schedule', { wants: 'page', path: '/fleet/quotes/schedule' }],
  ['from fleet3: webapp3__/fleet/quotes?', { wants: 'page', path: '/fleet/quotes' }],
  ['webapp3__', { wants: 'page', path: '' }],
  [
    'webapp3__/fleet/vehicles?vehicleIds=12, 15,x',
    { wants: 'page', path: '/fleet/vehicles', vehicleIds: [12, 15] },
  ],
  ['webapp3__?avatarUrl=/me?size=2&v=a=b', { wants: 'avatar', avatarUrl: '/me?size=2&v=a=b' }],
  ['webapp3__?spinner=false', { wants: 'spinner', isOn: false }],
  ['webapp3__?scrollParent=true', { wants: 'scrolling', isOn: true }],
  ['webapp3__/anything?refreshPage=1', { wants: 'appointments' }],
  ['webapp3__/a?constructor=1', { wants: 'nonsense', reason: 'Invalid query parameter in target URL' }],
  ['webapp3__/a__b', { wants: 'nonsense', reason: 'Missing destination URL from Fleet Dashboard' }],
  ['webapp__/a', null],
  [{ path: 'webapp3__/a' }, null],
])('reads %j', (data, message) => {
  expect(readDashboardMessage(data)).toEqual(message);
});
