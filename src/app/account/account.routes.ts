/*
 * Lists the routes of the customer's own pages, one array per area. Every entry is made by the
 * same helper, which pairs the session guard with a lazy import, so a page's code is fetched only
 * when its route is used. The paths are relative: an empty one stands for the address under which
 * its array is mounted.
 */
import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';

/**
 * Adding a page through this helper keeps it behind `authGuard`; an entry written out by hand
 * would have to name the guard itself.
 */
const forUser = (path: string, loadComponent: Routes[number]['loadComponent']): Routes[number] => ({
  path,
  canActivate: [authGuard],
  loadComponent,
});

/**
 * The empty path can stand first without hiding the others: a route without children matches only
 * when no segments are left over.
 */
export const accountRoutes: Routes = [
  forUser('', () => import('./details/account.component').then((file) => file.AccountComponent)),
  forUser('switchaccount', () =>
    import('./switch-account/overlord.component').then((file) => file.OverlordComponent),
  ),
  forUser('approvallimits', () =>
    import('./approval-limits/approval-limits.component').then((file) => file.ApprovalLimitsComponent),
  ),
  forUser('invoices', () => import('./invoices/invoices.component').then((file) => file.InvoicesComponent)),
  forUser('invoice/:id', () => import('./invoices/invoice.component').then((file) => file.InvoiceComponent)),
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

export const addPaymentRoutes: Routes = [
  forUser('', () => import('./add-payment/add-payment.component').then((file) => file.AddPaymentComponent)),
];

export const newLocationRoutes: Routes = [
  forUser('', () =>
    import('./new-location/new-location-page.component').then((file) => file.NewLocationPageComponent),
  ),
];
