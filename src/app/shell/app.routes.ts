/*
 * Builds the table of routes below an empty parent route, which gives its children
 * `formFieldLook`. Pages of one component stand directly in the table, while `area` adds whole
 * lists that are fetched on first use. The router tries the entries from top to bottom, so the
 * catch-all that leads to `/notfound` has to stay last: an entry behind it would not be reached.
 */
import type { Route, Routes } from '@angular/router';
import { queryParamsGuard } from '../core/guards/query-params.guard';
import { formFieldLook } from '../shared/forms/form-field-look';
import { formerAddresses } from './former-addresses';
import { openedLinkGuard } from './guards/opened-link.guard';
import { returningUserGuard } from './guards/returning-user.guard';

/**
 * Shared by three addresses that differ only in their parameters. A route without children must
 * match the whole address, so `/loginas/abc/7` can only open the longest of them.
 */
const loginAs = {
  canActivate: [openedLinkGuard],
  loadComponent: () => import('./entry/loginas/loginas.component').then((file) => file.LoginAsComponent),
};

/**
 * These are functions, so building the table loads nothing. The module system loads a file once,
 * even if several areas name it: after `/login`, `/newaccount` needs no second download.
 */
const access = () => import('../login/login.routes');
const account = () => import('../account/account.routes');
const appointments = () => import('../appointments/appointments.routes');
const booking = () => import('./booking.routes');
const fleet = () => import('../fleet/fleet.routes');
const garage = () => import('../garage/garage.routes');
const partner = () => import('../partner/partner.routes');
const price = () => import('../price/price.routes');
const promo = () => import('../promo/promo.routes');
const quotes = () => import('../quotes/quotes.routes');
const landingPages = () => import('./landing-page.routes');

/** The pages of an area. Its file is loaded on first use, and `list` names the list of routes in it. */
const area = <Name extends string>(
  path: string,
  file: () => Promise<Readonly<Record<Name, Routes>>>,
  list: NoInfer<Name>,
): Route => ({ path, loadChildren: () => file().then((lists) => lists[list]) });

const pages: Routes = [
  { path: 'loginas/:token/:jobId', ...loginAs },
  { path: 'loginas/:token', ...loginAs },
  { path: 'loginas', ...loginAs },
  {
    path: 'dynamic/:token',
    canActivate: [openedLinkGuard],
    // `DynamicComponent` looks up `token` by name in the path. Under another name it would find
    // null and send the user to `/login`.
    loadComponent: () => import('./entry/dynamic/dynamic.component').then((file) => file.DynamicComponent),
  },
  {
    path: 'site-maintenance',
    // The interceptor and `CurrentPage` compare addresses with `/site-maintenance` literally, so a
    // new path has to be changed there too.
    loadComponent: () =>
      import('./entry/site-maintenance/site-maintenance.component').then(
        (file) => file.SiteMaintenanceComponent,
      ),
  },
  {
    path: 'notfound',
    loadComponent: () => import('./entry/notfound/notfound.component').then((file) => file.NotfoundComponent),
  },
  {
    path: 'zipcheck',
    loadComponent: () =>
      import('../promo/zipcheck/zipcheck.component').then((file) => file.ZipcheckComponent),
  },
  {
    path: 'cancelfee',
    loadComponent: () =>
      import('../promo/cancel-fee/cancel-fee.component').then((file) => file.CancelFeeComponent),
  },
];

/**
 * `list` must be a name that the loaded file exports, or the line does not compile. If an area has
 * no route for the rest of an address, the router goes on to the next entry: `/appointments/5`
 * gets from `appointments` to `appointments/:jobId` unless a route in the first list takes `5`.
 * The router loads the list before it runs `canActivate`, so the guards added here stop a page
 * from opening, not its routes from being fetched.
 */
const areas: Routes = [
  area('account', account, 'accountRoutes'),
  area('activateaccount', access, 'activateAccountRoutes'),
  area('activatebootstrappedaccount', access, 'activateBootstrappedAccountRoutes'),
  area('addpayment', account, 'addPaymentRoutes'),
  area('appointments', appointments, 'appointmentsRoutes'),
  area('appointments/:jobId', appointments, 'appointmentsRoutes'),
  area('benefits', partner, 'benefitsRoutes'),
  area('book', booking, 'bookingRoutes'),
  area('coming-soon', promo, 'comingSoonRoutes'),
  area('discounts', account, 'discountsRoutes'),
  area('dorev', promo, 'dorevRoutes'),
  area('feedback', account, 'feedbackRoutes'),
  area('fleet', fleet, 'fleetRoutes'),
  area('fleetuser', fleet, 'fleetRoutes'),
  area('forgotpassword', access, 'forgotPasswordRoutes'),
  area('forgotpassword/:email', access, 'forgotPasswordRoutes'),
  area('garage', garage, 'garageRoutes'),
  { ...area('getmeouttahere', appointments, 'appointmentsRoutes'), canActivate: [returningUserGuard] },
  area('history/:jobId', appointments, 'serviceHistoryRoutes'),
  area('login', access, 'loginRoutes'),
  area('maintenance/partner', partner, 'maintenanceSignupRoutes'),
  area('mechanic/:profileUrl', appointments, 'mechanicProfileRoutes'),
  area('newaccount', access, 'signupRoutes'),
  area('newaccount/:salesRep', access, 'signupRoutes'),
  area('newlocation', account, 'newLocationRoutes'),
  area('notifications', account, 'notificationsRoutes'),
  area('offers', account, 'offersRoutes'),
  { ...area('p/:dynamicurl', landingPages, 'landingPageRoutes'), canActivate: [queryParamsGuard] },
  area('prevalo/partner', partner, 'prevaloSignupRoutes'),
  area('price', price, 'priceRoutes'),
  { ...area('promo', promo, 'promoRoutes'), canActivate: [queryParamsGuard] },
  area('promotion', promo, 'promotionRoutes'),
  area('pyrelle', promo, 'dealerRoutes'),
  area('quotes', quotes, 'quotesRoutes'),
  area('resetpassword', access, 'resetPasswordRoutes'),
  { ...area('riviva', landingPages, 'rivivaRoutes'), canActivate: [queryParamsGuard] },
  area('unsubscribe', promo, 'unsubscribeRoutes'),
  area('zevazad', promo, 'zevazadRoutes'),
  area('zivov', promo, 'zivovRoutes'),
];

/** All pages except the home page. */
export const appRoutes: Routes = [
  {
    path: '',
    providers: [formFieldLook],
    children: [...pages, ...areas, ...formerAddresses, { path: '**', redirectTo: '/notfound' }],
  },
];
