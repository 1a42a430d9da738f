import type { Type } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { MaintenanceSignupService } from './maintenance/maintenance-signup.service';
import type { BrokerRouteData } from './membership/membership';
import { membersOnly, onlyWith, visitorsOnly } from './partner.guards';
import { PrevaloSignupService } from './prevalo/prevalo-signup.service';
import type { PartnerSignup } from './signup/partner-signup';

/** A programme has no page of its own, only those of its brokers. */
const noPage: Route = { path: '', pathMatch: 'full', redirectTo: '/notfound' };

const hasOffers = (signup: PartnerSignup) =>
  signup.choice().allMemberships.length > 0 || signup.isLoading() || signup.hasFailed();
const hasMembership = (signup: PartnerSignup) => !!signup.selectedMembership();

/** The pages that follow on a broker's. */
const enrolment = (
  service: Type<PartnerSignup>,
  pages: Readonly<Record<'select' | 'signup', Route['loadComponent']>>,
): Routes => [
  { path: 'select', canActivate: [onlyWith(service, hasOffers)], loadComponent: pages.select },
  { path: 'signup', canActivate: [onlyWith(service, hasMembership)], loadComponent: pages.signup },
];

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
  {
    path: '',
    canActivateChild: [visitorsOnly],
    children: [
      ...Object.entries(maintenanceBrokers).map(([path, brokerId]) => ({
        path,
        data: { brokerId, memberships: maintenancePlans } satisfies BrokerRouteData,
        loadComponent: () =>
          import('./maintenance/maintenance-welcome.component').then(
            (file) => file.MaintenanceWelcomeComponent,
          ),
      })),
      ...enrolment(MaintenanceSignupService, {
        select: () =>
          import('./maintenance/maintenance-select.component').then(
            (file) => file.MaintenanceSelectComponent,
          ),
        signup: () =>
          import('./maintenance/maintenance-signup.component').then(
            (file) => file.MaintenanceSignupComponent,
          ),
      }),
    ],
  },
];

export const prevaloSignupRoutes: Routes = [
  noPage,
  { path: 'homara', redirectTo: '/promo/homara' },
  {
    path: '',
    canActivateChild: [visitorsOnly],
    children: [
      {
        path: 'halvoren',
        data: {
          brokerId: 1000,
          memberships: [{ code: 1002, pricingPlanId: 1002 }],
        } satisfies BrokerRouteData,
        loadComponent: () =>
          import('./prevalo/prevalo-welcome.component').then((file) => file.PrevaloWelcomeComponent),
      },
      ...enrolment(PrevaloSignupService, {
        select: () =>
          import('./prevalo/prevalo-select.component').then((file) => file.PrevaloSelectComponent),
        signup: () =>
          import('./prevalo/prevalo-signup.component').then((file) => file.PrevaloSignupComponent),
      }),
    ],
  },
];

export const benefitsRoutes: Routes = [
  {
    path: '',
    canActivate: [authGuard, membersOnly],
    loadComponent: () => import('./benefits/benefits.component').then((file) => file.BenefitsComponent),
  },
];
