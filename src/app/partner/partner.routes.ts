import type { Routes } from '@angular/router';
import { toCome, toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

/** A programme has no page of its own, only those of its brokers. */
const noPage: Routes = [{ path: '', pathMatch: 'full', redirectTo: '/notfound' }];

export const maintenanceSignupRoutes: Routes = [
  ...noPage,
  ...toCome('pellow', 'trosmerick', 'vandrelo', 'glimbarton', 'hestrovale', 'zunnik', 'select', 'signup'),
];

export const prevaloSignupRoutes: Routes = [
  ...noPage,
  { path: 'homara', redirectTo: '/promo/homara' },
  ...toCome('halvoren', 'select', 'signup'),
];

export const benefitsRoutes = toComeSignedIn('');
