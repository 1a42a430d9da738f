import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

export const accountRoutes: Routes = [
  {
    path: '',
    canActivate: [authGuard],
    loadComponent: () => import('./details/account.component').then((file) => file.AccountComponent),
  },
  ...toComeSignedIn('invoices', 'invoice/:id', 'approvallimits', 'switchaccount'),
];

export const notificationsRoutes = toComeSignedIn('');

export const discountsRoutes = toComeSignedIn('');

export const feedbackRoutes = toComeSignedIn('');

export const offersRoutes = toComeSignedIn('');
