/*
 * Sends four paths to one page that is loaded on demand, each behind authGuard.
 */
import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';

const paths = ['', 'newuser/bookingcomplete', 'user/bookingcomplete', ':jobRequestId'];

export const quotesRoutes: Routes = paths.map((path) => ({
  path,
  canActivate: [authGuard],
  loadComponent: () => import('./page/quotes.component').then((file) => file.QuotesComponent),
}));
