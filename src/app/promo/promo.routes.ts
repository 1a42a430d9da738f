/*
 * Maps the addresses of the promotion pages to components, each loaded with a dynamic import when
 * its route is first opened. Several routes share one component and differ only in their data: the
 * sign-up page serves plain, market and code links, and one partner page serves three partners.
 * The router takes the first route that matches, so the order within each array matters. The
 * sign-up code navigates to some of these paths by their full text, such as /promo/welcome-back,
 * so renaming one here means changing it there too.
 */
import type { Routes } from '@angular/router';
import { marketRoutes } from './market-routes';
import type { OffersPage } from './offers/promo-offers.component';
import { promoCodeGuard, promoProspectGuard } from './offers/promo-prospect.guard';
import type { PartnerOffer } from './partner-offer/partner-offer';
import { claimedCodeGuard } from './signup/claimed-code.guard';

const signupPage = () => import('./signup/promo-signup.component').then((file) => file.PromoSignupComponent);
const comingSoonPage = () =>
  import('./coming-soon/coming-soon.component').then((file) => file.ComingSoonComponent);
const dealerPage = () => import('./pyrelle/pyrelle.component').then((file) => file.PyrelleComponent);

/**
 * Builds one of the pages with other offers. The three of them share a component and a guard, and
 * the page object travels as route data.
 */
const offersPage = (path: string, page: OffersPage): Routes[number] => ({
  path,
  canActivate: [promoProspectGuard],
  data: page,
  loadComponent: () => import('./offers/promo-offers.component').then((file) => file.PromoOffersComponent),
});

/**
 * The named paths have to stand before ':promoCode', which matches any single segment: placed
 * first, it would take 'thank-you' for a code. The claimed route has empty children because
 * Angular rejects a route with nothing to show, while its guard redirects in each case.
 */
export const promoRoutes: Routes = [
  { path: '', loadComponent: signupPage },
  ...marketRoutes({ loadComponent: signupPage }),
  {
    path: 'thank-you',
    canActivate: [promoProspectGuard, promoCodeGuard],
    loadComponent: () => import('./offers/thank-you.component').then((file) => file.ThankYouComponent),
  },
  offersPage('welcome-back', {
    title: 'Vidadi - Welcome Back',
    heading: 'Welcome back!',
    reason: 'That code is for new customers.',
  }),
  offersPage('new-offer', { title: 'Vidadi - New Offer', heading: 'That code can no longer be used' }),
  offersPage('special-offer', { title: 'Vidadi - Special Offer', heading: "Here's something to start with" }),
  { path: 'claimed/:promoCode', canActivate: [claimedCodeGuard], children: [] },
  { path: ':promoCode', loadComponent: signupPage },
];

/**
 * Here asksForZip is set on both sign-up routes, so the zip is checked before anybody is signed
 * up. Visitors outside the service area end at 'thank-you', which therefore shows another
 * component than the path of that name in promoRoutes.
 */
export const promotionRoutes: Routes = [
  { path: '', loadComponent: signupPage, data: { asksForZip: true } },
  {
    path: 'thank-you',
    loadComponent: () => import('./offers/outside-zip.component').then((file) => file.OutsideZipComponent),
  },
  { path: ':promoCode', loadComponent: signupPage, data: { asksForZip: true } },
];

export const comingSoonRoutes: Routes = [
  { path: '', loadComponent: comingSoonPage },
  {
    path: 'thank-you',
    loadComponent: () =>
      import('./coming-soon/coming-soon-thank-you.component').then(
        (file) => file.ComingSoonThankYouComponent,
      ),
  },
];

export const unsubscribeRoutes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('./unsubscribe/unsubscribe.component').then((file) => file.UnsubscribeComponent),
  },
];

/** The path of the tyre dealer's links says where each link was placed. */
export const dealerRoutes: Routes = [
  { path: '', loadComponent: dealerPage },
  { path: ':source/:zip/:bannerId', loadComponent: dealerPage },
];

const partnerPage = (offer: PartnerOffer): Routes => [
  {
    path: '',
    data: offer,
    loadComponent: () =>
      import('./partner-offer/partner-offer.component').then((file) => file.PartnerOfferComponent),
  },
];

export const zivovRoutes = partnerPage({
  promoCode: 'ZIVOV',
  partner: 'Zivov',
  people: 'drivers',
  logo: 'images/zivov-logo.svg',
  linksMembership: true,
});

export const dorevRoutes = partnerPage({
  promoCode: 'DOREV',
  partner: 'Dorev',
  people: 'drivers',
  logo: 'images/dorev-logo.svg',
  linksMembership: true,
});

export const zevazadRoutes = partnerPage({
  promoCode: 'ZEVAZAD',
  partner: 'Zevazad',
  people: 'couriers',
  logo: 'images/zevazad-logo.svg',
  linksMembership: false,
});
