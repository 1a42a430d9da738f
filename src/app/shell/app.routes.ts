import type { Route, Routes } from '@angular/router';
import { queryParamsGuard } from '../core/guards/query-params.guard';
import type * as Access from '../login/login.routes';
import { MainComponent } from '../promo/main/main.component';
import type * as AreasToCome from './areas-to-come.routes';
import { formerAddresses } from './former-addresses';
import { returningUserGuard } from './guards/returning-user.guard';

const pageToCome = () => import('./not-there-yet.component').then((file) => file.NotThereYetComponent);
const loginAs = () => import('./entry/loginas/loginas.component').then((file) => file.LoginAsComponent);

/** An area that is still to be built, by the name of its list in areas-to-come.routes.ts. */
const toCome = (path: string, area: keyof typeof AreasToCome): Route => ({
  path,
  loadChildren: () => import('./areas-to-come.routes').then((areas) => areas[area]),
});

/** A way into an account. */
const access = (path: string, page: keyof typeof Access): Route => ({
  path,
  loadChildren: () => import('../login/login.routes').then((pages) => pages[page]),
});

const pages: Routes = [
  { path: '', component: MainComponent },
  { path: 'unsubscribe', loadComponent: pageToCome },
  { path: 'loginas/:token/:jobId', loadComponent: loginAs },
  { path: 'loginas/:token', loadComponent: loginAs },
  { path: 'loginas', loadComponent: loginAs },
  {
    path: 'dynamic/:token',
    loadComponent: () => import('./entry/dynamic/dynamic.component').then((file) => file.DynamicComponent),
  },
  {
    path: 'site-maintenance',
    loadComponent: () =>
      import('./entry/site-maintenance/site-maintenance.component').then(
        (file) => file.SiteMaintenanceComponent,
      ),
  },
  {
    path: 'notfound',
    loadComponent: () => import('./entry/notfound/notfound.component').then((file) => file.NotfoundComponent),
  },
  { path: 'pyrelle', loadComponent: pageToCome },
  { path: 'pyrelle/:source/:zip/:bannerId', loadComponent: pageToCome },
  { path: 'dorev', loadComponent: pageToCome, data: { promoCode: 'DOREV' } },
  { path: 'zivov', loadComponent: pageToCome, data: { promoCode: 'ZIVOV' } },
  { path: 'zevazad', loadComponent: pageToCome, data: { promoCode: 'ZEVAZAD' } },
  { path: 'coming-soon', loadComponent: pageToCome, data: { promoCode: 'COMINGSOON' } },
  { path: 'coming-soon/thank-you', loadComponent: pageToCome },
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

const areas: Routes = [
  toCome('account', 'accountRoutes'),
  access('activateaccount', 'activateAccountRoutes'),
  access('activatebootstrappedaccount', 'activateBootstrappedAccountRoutes'),
  toCome('addpayment', 'addPaymentRoutes'),
  toCome('appointments', 'appointmentsRoutes'),
  toCome('appointments/:jobId', 'appointmentsRoutes'),
  toCome('benefits', 'benefitsRoutes'),
  toCome('book', 'bookRoutes'),
  toCome('discounts', 'discountsRoutes'),
  toCome('feedback', 'feedbackRoutes'),
  toCome('fleet', 'fleetRoutes'),
  toCome('fleetuser', 'fleetRoutes'),
  access('forgotpassword', 'forgotPasswordRoutes'),
  access('forgotpassword/:email', 'forgotPasswordRoutes'),
  toCome('garage', 'garageRoutes'),
  { ...toCome('getmeouttahere', 'appointmentsRoutes'), canActivate: [returningUserGuard] },
  toCome('history/:jobId', 'serviceHistoryRoutes'),
  access('login', 'loginRoutes'),
  toCome('maintenance/partner', 'maintenanceSignupRoutes'),
  toCome('mechanic/:profileUrl', 'mechanicProfileRoutes'),
  access('newaccount', 'signupRoutes'),
  access('newaccount/:salesRep', 'signupRoutes'),
  toCome('newlocation', 'newLocationRoutes'),
  toCome('notifications', 'notificationsRoutes'),
  toCome('offers', 'offersRoutes'),
  {
    path: 'p/:dynamicurl',
    canActivate: [queryParamsGuard],
    loadChildren: () => import('./landing-page.routes').then((file) => file.landingPageRoutes),
  },
  toCome('prevalo/partner', 'prevaloSignupRoutes'),
  toCome('price', 'priceRoutes'),
  { ...toCome('promo', 'promoRoutes'), canActivate: [queryParamsGuard] },
  toCome('promotion', 'promotionRoutes'),
  toCome('quotes', 'quotesRoutes'),
  access('resetpassword', 'resetPasswordRoutes'),
  {
    path: 'riviva',
    canActivate: [queryParamsGuard],
    loadChildren: () => import('./landing-page.routes').then((file) => file.rivivaRoutes),
  },
];

export const appRoutes: Routes = [
  {
    path: '',
    canActivate: [queryParamsGuard],
    children: [...pages, ...areas, ...formerAddresses, { path: '**', redirectTo: '/notfound' }],
  },
];
