import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

const forUser = (path: string, loadComponent: Routes[number]['loadComponent']): Routes[number] => ({
  path,
  canActivate: [authGuard],
  loadComponent,
});

export const accountRoutes: Routes = [
  forUser('', () => import('./details/account.component').then((file) => file.AccountComponent)),
  forUser('switchaccount', () =>
    import('./switch-account/overlord.component').then((file) => file.OverlordComponent),
  ),
  ...toComeSignedIn('invoices', 'invoice/:id', 'approvallimits'),
];

export const notificationsRoutes: Routes = [
  forUser('', () =>
    import('./notifications/notifications.component').then((file) => file.NotificationsComponent),
  ),
];

export const discountsRoutes: Routes = [
  forUser('', () => import('./discounts/discounts.component').then((file) => file.DiscountsComponent)),
];

export const feedbackRoutes: Routes = [
  forUser('', () => import('./feedback/feedback.component').then((file) => file.FeedbackComponent)),
];

export const offersRoutes: Routes = [
  forUser('', () => import('./offers.component').then((file) => file.OffersComponent)),
];
