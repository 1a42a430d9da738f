import type { Routes } from '@angular/router';
import { settings } from '../../settings/settings';

/**
 * Redirects old and short addresses, and those that partners use. A target that begins with "/" replaces the whole
 * address. Other targets keep the query and the rest of the path.
 */
const targets: readonly (readonly [target: string, ...addresses: string[]])[] = [
  ['/quotes/:jobRequestId', 'newservice/selectlocation/:jobRequestId'],
  ['book', 'newservice', 'newuser'],
  ['promo', 'signup'],
  ['garage', 'car'],
  ['dorev', 'dorev10', 'ridlocamry', 'ridlocorolla', 'ridloeastside', 'ridlophoenix', 'ridloprius'],
  ['zivov', 'zivov10', 'mobrapartner', 'mobrapartner10'],
  ['promo/vaze', 'vaze'],
  ['promo/facebook', 'facebook'],
  ['promo/VAZOROZ', 'vazoroz'],
  ['/p/wardellewarranty', 'wardellewarranty', 'wdl', 'wardelewarranty', 'wardele', 'wardelle'],
  ['/p/krt', 'krt'],
  ['/p/covenix', 'covenix'],
  ['account/invoice/:invoiceId', 'invoice/:invoiceId'],
];

export const formerAddresses: Routes = [
  ...targets.flatMap(([redirectTo, ...addresses]) => addresses.map((path) => ({ path, redirectTo }))),
  ...settings.technicianLinks.map(([path, profile]) => ({ path, redirectTo: `mechanic/${profile}` })),
];
