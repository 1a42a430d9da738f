import type { Routes } from '@angular/router';
import { toCome, toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

export const appointmentsRoutes: Routes = [
  ...toComeSignedIn('', 'newuser/bookingcomplete', 'user/bookingcomplete'),
  ...toComeSignedIn('pending/change/:jobRequestId', ':jobId/change'),
  ...toComeSignedIn(':jobId'),
  ...toComeSignedIn(':jobId/mechanic'),
  ...toComeSignedIn(':jobId/mechanic/rate'),
  ...toComeSignedIn(':jobId/servicereport'),
  { path: 'pending/cancel/:jobRequestId', redirectTo: '' },
  { path: ':jobId/cancel', redirectTo: '' },
];

/** A technician's page for everybody, by the short name in its address. */
export const mechanicProfileRoutes = toCome('');
