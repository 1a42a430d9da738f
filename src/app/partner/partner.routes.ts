/*
 * Puts together the routes of the two partner programmes and of the members' benefits page. Within
 * a programme, the brokers' pages stand beside `select` and `signup`, and all of them share one
 * PartnerSignup, because its provider stands on their common parent route. The guards of the later
 * pages read that same instance, so a visitor who opens one without the earlier choices goes to
 * the start page. Customers who are signed in are sent to their appointments instead.
 */
import type { Route, Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import type { BrokerRouteData } from './membership/membership';
import { membersOnly, onlyWith, visitorsOnly } from './partner.guards';
import { PartnerSignup } from './signup/partner-signup';
import { maintenance, prevalo, Programme, PROGRAMME } from './signup/programme';

/** A programme has no page of its own, only those of its brokers. */
const noPage: Route = { path: '', pathMatch: 'full', redirectTo: '/notfound' };

/**
 * Loading and failure count as well, so that the page can open before the offers are there or when
 * none came.
 */
const hasOffers = (signup: PartnerSignup) =>
  signup.choice().allMemberships.length > 0 || signup.isLoading() || signup.hasFailed();
/** If the chosen membership can't be loaded again, the page says so. */
const hasMembership = (signup: PartnerSignup) =>
  !!signup.selectedMembership() ||
  (!!signup.choice().selectedMembershipCode && (signup.isLoading() || signup.hasFailed()));

/** The pages of a programme's brokers, and the pages to which they lead. */
const programmePages = (programme: Programme, brokerPages: Routes): Route => ({
  path: '',
  providers: [PartnerSignup, { provide: PROGRAMME, useValue: programme }],
  canActivateChild: [visitorsOnly],
  children: [
    ...brokerPages,
    {
      path: 'select',
      canActivate: [onlyWith(hasOffers)],
      loadComponent: () =>
        import('./signup/plan-selection.component').then((file) => file.PlanSelectionComponent),
    },
    {
      path: 'signup',
      canActivate: [onlyWith(hasMembership)],
      loadComponent: () => import('./enrolment/enrolment.component').then((file) => file.EnrolmentComponent),
    },
  ],
});

/**
 * Each key becomes a path and its number the brokerId, so `trosmerick` opens the welcome page with
 * brokerId 1002.
 */
const maintenanceBrokers = {
  pellow: 1,
  trosmerick: 1002,
  vandrelo: 1003,
  glimbarton: 1004,
  hestrovale: 1005,
  zunnik: 1006,
};
const maintenancePlans = [1005, 1006, 1007, 1008, 1009, 1010].map((code) => ({ code }));

export const maintenanceSignupRoutes: Routes = [
  noPage,
  programmePages(
    maintenance,
    Object.entries(maintenanceBrokers).map(([path, brokerId]) => ({
      path,
      data: { brokerId, memberships: maintenancePlans } satisfies BrokerRouteData,
      loadComponent: () =>
        import('./maintenance/maintenance-welcome.component').then(
          (file) => file.MaintenanceWelcomeComponent,
        ),
    })),
  ),
];

export const prevaloSignupRoutes: Routes = [
  noPage,
  { path: 'homara', redirectTo: '/promo/homara' },
  programmePages(prevalo, [
    {
      path: 'halvoren',
      data: {
        brokerId: 1000,
        memberships: [{ code: 1002, pricingPlanId: 1002 }],
      } satisfies BrokerRouteData,
      loadComponent: () =>
        import('./prevalo/prevalo-welcome.component').then((file) => file.PrevaloWelcomeComponent),
    },
  ]),
];

/**
 * Angular prefers the result of the guard that stands first, so a refusal by authGuard wins over
 * the redirect of membersOnly to the appointments.
 */
export const benefitsRoutes: Routes = [
  {
    path: '',
    canActivate: [authGuard, membersOnly],
    loadComponent: () => import('./benefits/benefits.component').then((file) => file.BenefitsComponent),
  },
];
