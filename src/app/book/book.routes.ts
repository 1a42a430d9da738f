import type { CanActivateFn, Route, Routes } from '@angular/router';
import { bulkJobRequestGuard } from '../fleet/bulk-job-request.guard';
import { DynamicFlowComponent } from './dynamic-flow/dynamic-flow.component';
import type { StepName } from './flow/step-names';
import {
  fleetUserGuard,
  landingPageGuard,
  loggedInBookingGuard,
  loggedOutBookingGuard,
  saveChangeGuard,
} from './guards/booking.guards';
import { prepopulateGuard } from './guards/prepopulate.guard';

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
  loadComponent: () =>
    import('./single-service/single-service-flow.component').then((file) => file.SingleServiceFlowComponent),
  canActivate: [landingPageGuard, prepopulateGuard],
  canDeactivate: [saveChangeGuard],
  data: { steps: singleServiceSteps, needsLandingPage: true },
});

export const bookRoutes: Routes = [
  wizard('', loggedInBookingGuard, signedInSteps),
  wizard('newuser', loggedOutBookingGuard, visitorSteps),
  wizard('qm-user', loggedOutBookingGuard, partnerSteps),
  wizard('qm-user/:postalCode/:providerId/:selectedTime/:customerType', loggedOutBookingGuard, partnerSteps),
  singleService('s'),
  singleService('s/newuser'),
  {
    path: 'fleet',
    loadComponent: () => import('../fleet/booking-pages').then((file) => file.FleetFlowComponent),
    canActivate: [prepopulateGuard, fleetUserGuard],
  },
  {
    path: 'bulk-quote',
    loadComponent: () => import('../fleet/booking-pages').then((file) => file.BulkJobRequestComponent),
    canActivate: [bulkJobRequestGuard],
  },
];
