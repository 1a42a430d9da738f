/*
 * Turns lists of paths into routes with `toCome` and `toComeSignedIn`, and adds redirects where an
 * address is answered by another one.
 */
import type { Routes } from '@angular/router';
import { marketRoutes } from '../promo/market-routes';
import { NotThereYetComponent } from '../shared/not-there-yet/not-there-yet.component';
import { toCome, toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

// The addresses of areas that are still to be built. Whoever begins one takes its list along.

/** An area without a page of its own at its address. */
const noPage: Routes = [{ path: '', pathMatch: 'full', redirectTo: '/notfound' }];

export const accountRoutes = toComeSignedIn('', 'invoices', 'invoice/:id', 'approvallimits', 'switchaccount');

export const benefitsRoutes = toComeSignedIn('');

export const discountsRoutes = toComeSignedIn('');

export const feedbackRoutes = toComeSignedIn('');

/**
 * Both redirects are relative and stay in the area. `jobs` matches as a prefix, so `jobs/5`
 * becomes `appointments/5`; the empty path needs `full`, or it would match every address here.
 */
export const fleetRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'vehicles' },
  ...toComeSignedIn('employees', 'add-vehicle'),
  { path: 'jobs', redirectTo: 'appointments' },
  ...toComeSignedIn(
    'appointments',
    'appointments/:action',
    'quotes',
    'quotes/:intendedRoute/:selected',
    'quotes/:intendedRoute',
  ),
  ...toCome('betasignup'),
  ...toComeSignedIn('dashboard', 'vehicles'),
  ...toCome('bulk-vehicles'),
];

export const maintenanceSignupRoutes: Routes = [
  ...noPage,
  ...toCome('pellow', 'trosmerick', 'vandrelo', 'glimbarton', 'hestrovale', 'zunnik', 'select', 'signup'),
];

export const notificationsRoutes = toComeSignedIn('');

export const offersRoutes = toComeSignedIn('');

/**
 * The slash makes the redirect of `homara` count from the root, since its target lies outside this
 * area.
 */
export const prevaloSignupRoutes: Routes = [
  ...noPage,
  { path: 'homara', redirectTo: '/promo/homara' },
  ...toCome('halvoren', 'select', 'signup'),
];

/**
 * `:promoCode` fits any single segment, so it comes last; before `welcome-back` it would take that
 * word for a code.
 */
export const promoRoutes: Routes = [
  ...toCome(''),
  ...marketRoutes({ component: NotThereYetComponent }),
  ...toCome('thank-you', 'welcome-back', 'new-offer', 'special-offer', ':promoCode'),
];

export const promotionRoutes = toCome('', 'thank-you', ':promoCode');
