import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

export const appointmentsRoutes: Routes = [
  ...toComeSignedIn('', 'newuser/bookingcomplete', 'user/bookingcomplete'),
  ...toComeSignedIn('pending/change/:jobRequestId', ':jobId/change'),
  ...toComeSignedIn(':jobId'),
  {
    path: ':jobId/mechanic',
    canActivate: [authGuard],
    loadComponent: () => import('./technician/mechanic.component').then((file) => file.MechanicComponent),
  },
  {
    path: ':jobId/mechanic/rate',
    canActivate: [authGuard],
    loadComponent: () =>
      import('./technician/rate-mechanic.component').then((file) => file.RateMechanicComponent),
  },
  ...toComeSignedIn(':jobId/servicereport'),
  { path: 'pending/cancel/:jobRequestId', redirectTo: '' },
  { path: ':jobId/cancel', redirectTo: '' },
];

/** A technician's page for everybody, by the short name in its address. */
export const mechanicProfileRoutes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('./technician/mechanic-profile.component').then((file) => file.MechanicProfileComponent),
  },
];
