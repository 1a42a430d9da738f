/*
 * Builds the booking routes with two small factories, so that pages of the same kind differ only
 * in path, steps and sign-in guard. The steps travel as route data to the flow component.
 */
import type { CanActivateFn, Route, Routes } from '@angular/router';
import { DynamicFlowComponent } from './pages/dynamic-flow.component';
import type { StepName } from './steps/step-names';
import {
  landingPageGuard,
  loggedInBookingGuard,
  loggedOutBookingGuard,
  saveChangeGuard,
} from './pages/booking.guards';
import { prepopulateGuard } from './pages/prepopulate.guard';

// The addresses of all pages that book, with the steps that each page has and the guards that decide who can open it.

const signedInSteps: readonly StepName[] = [
  'vehicle',
  'location',
  'services',
  'add_ons',
  'schedule',
  'payment',
  'confirm',
];

const visitorSteps: readonly StepName[] = [
  'zip',
  'vehicle',
  'services',
  'add_ons',
  'location',
  'schedule',
  'payment',
  'create_account',
  'confirm',
];

/**
 * Unlike other visitors, these get no steps for zip, add-ons or payment.
 */
const partnerSteps: readonly StepName[] = [
  'vehicle',
  'services',
  'location',
  'schedule',
  'create_account',
  'confirm',
];

const singleServiceSteps: readonly StepName[] = [
  'zip',
  'vehicle',
  'services',
  'location',
  'schedule',
  'payment',
  'create_account',
  'confirm',
];

/**
 * If several guards refuse, the router follows the one listed first, so the sign-in guard goes
 * before the others. Full matching keeps the empty path from matching as a prefix of longer
 * addresses.
 */
const wizard = (path: string, guard: CanActivateFn, steps: readonly StepName[]): Route => ({
  path,
  pathMatch: 'full',
  component: DynamicFlowComponent,
  canActivate: [guard, landingPageGuard, prepopulateGuard],
  canDeactivate: [saveChangeGuard],
  data: { steps },
});

const singleService = (path: string): Route => ({
  path,
  // The component is fetched only when such a route is opened, which keeps it out of the code
  // loaded with these routes.
  loadComponent: () =>
    import('./pages/single-service-flow.component').then((file) => file.SingleServiceFlowComponent),
  canActivate: [landingPageGuard, prepopulateGuard],
  canDeactivate: [saveChangeGuard],
  data: { steps: singleServiceSteps, needsLandingPage: true },
});

/**
 * The long partner address matches only with all four parameters present.
 */
export const bookRoutes: Routes = [
  wizard('', loggedInBookingGuard, signedInSteps),
  wizard('newuser', loggedOutBookingGuard, visitorSteps),
  wizard('qm-user', loggedOutBookingGuard, partnerSteps),
  wizard('qm-user/:postalCode/:providerId/:selectedTime/:customerType', loggedOutBookingGuard, partnerSteps),
  singleService('s'),
  singleService('s/newuser'),
];
