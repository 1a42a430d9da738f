import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { marketRoutes } from '../promo/market-routes';
import { NotThereYetComponent } from './not-there-yet.component';

// The addresses of areas that are still to be built. Whoever builds one takes its list along.

const open = (...paths: readonly string[]): Routes =>
  paths.map((path) => ({ path, component: NotThereYetComponent }));

const signedIn = (...paths: readonly string[]): Routes =>
  open(...paths).map((route) => ({ ...route, canActivate: [authGuard] }));

/** An area without a page of its own at its address. */
const noPage: Routes = [{ path: '', pathMatch: 'full', redirectTo: '/notfound' }];

export const accountRoutes = signedIn('', 'invoices', 'invoice/:id', 'approvallimits', 'switchaccount');

export const addPaymentRoutes = signedIn('');

export const appointmentsRoutes: Routes = [
  ...signedIn(
    '',
    'newuser/bookingcomplete',
    'user/bookingcomplete',
    'pending/change/:jobRequestId',
    ':jobId/change',
    ':jobId',
    ':jobId/mechanic',
    ':jobId/mechanic/rate',
    ':jobId/servicereport',
  ),
  { path: 'pending/cancel/:jobRequestId', redirectTo: '' },
  { path: ':jobId/cancel', redirectTo: '' },
];

export const benefitsRoutes = signedIn('');

export const bookRoutes = open(
  '',
  'newuser',
  'qm-user',
  'qm-user/:postalCode/:providerId/:selectedTime/:customerType',
  's',
  's/newuser',
  'bulk-quote',
  'fleet',
);

export const discountsRoutes = signedIn('');

export const feedbackRoutes = signedIn('');

export const fleetRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'vehicles' },
  ...signedIn('employees', 'add-vehicle'),
  { path: 'jobs', redirectTo: 'appointments' },
  ...signedIn(
    'appointments',
    'appointments/:action',
    'quotes',
    'quotes/:intendedRoute/:selected',
    'quotes/:intendedRoute',
  ),
  ...open('betasignup'),
  ...signedIn('dashboard', 'vehicles'),
  ...open('bulk-vehicles'),
];

export const garageRoutes = signedIn('');

export const maintenanceSignupRoutes: Routes = [
  ...noPage,
  ...open('pellow', 'trosmerick', 'vandrelo', 'glimbarton', 'hestrovale', 'zunnik', 'select', 'signup'),
];

export const mechanicProfileRoutes = open('');

export const newLocationRoutes = signedIn('');

export const notificationsRoutes = signedIn('');

export const offersRoutes = signedIn('');

export const prevaloSignupRoutes: Routes = [
  ...noPage,
  { path: 'homara', redirectTo: '/promo/homara' },
  ...open('halvoren', 'select', 'signup'),
];

export const priceRoutes = open('');

export const promoRoutes: Routes = [
  ...open(''),
  ...marketRoutes({ component: NotThereYetComponent }),
  ...open('thank-you', 'welcome-back', 'new-offer', 'special-offer', ':promoCode'),
];

export const promotionRoutes = open('', 'thank-you', ':promoCode');

export const quotesRoutes = signedIn('', 'newuser/bookingcomplete', 'user/bookingcomplete', ':jobRequestId');

export const serviceHistoryRoutes = open('', 'print');
