/*
 * Maps the addresses for appointments, technicians and service reports to pages whose code is
 * loaded on demand. Several addresses lead to the same list, change or report component, so small
 * helpers build or share those routes.
 */
import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { fleetRedirectGuard } from './list/fleet-redirect.guard';

/** Returns a route to the same page for each of these paths. */
const listOfAppointments = (...paths: readonly string[]): Routes =>
  paths.map((path) => ({
    path,
    canActivate: [authGuard, fleetRedirectGuard],
    // The import sits inside a function, so the page's code is fetched only when a route needs it.
    loadComponent: () => import('./list/appointments.component').then((file) => file.AppointmentsComponent),
  }));

/**
 * Shared by two routes, whose parameter tells whether a request (`jobRequestId`) or a job
 * (`jobId`) is changed.
 */
const changePage = () =>
  import('./change/change-appointment.component').then((file) => file.ChangeAppointmentComponent);

/**
 * The cancel paths have no page of their own. They redirect to the empty path, whose guards then
 * apply.
 */
export const appointmentsRoutes: Routes = [
  ...listOfAppointments('', 'newuser/bookingcomplete', 'user/bookingcomplete'),
  { path: 'pending/change/:jobRequestId', canActivate: [authGuard], loadComponent: changePage },
  { path: ':jobId/change', canActivate: [authGuard], loadComponent: changePage },
  ...listOfAppointments(':jobId'),
  {
    path: ':jobId/mechanic',
    canActivate: [authGuard],
    loadComponent: () => import('./technician/mechanic.component').then((file) => file.MechanicComponent),
  },
  {
    path: ':jobId/mechanic/rate',
    canActivate: [authGuard],
    loadComponent: () =>
      import('./technician/rate-mechanic.component').then((file) => file.RateMechanicComponent),
  },
  ...listOfAppointments(':jobId/servicereport'),
  { path: 'pending/cancel/:jobRequestId', redirectTo: '' },
  { path: ':jobId/cancel', redirectTo: '' },
];

/** The public page of a technician. Its address ends in the technician's short name. */
export const mechanicProfileRoutes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('./technician/mechanic-profile.component').then((file) => file.MechanicProfileComponent),
  },
];

/**
 * Both routes below load this component, and only `printPage` in their data tells it which one is
 * open.
 */
const serviceReport = () =>
  import('./service-report/service-report-page.component').then((file) => file.ServiceReportPageComponent);

export const serviceHistoryRoutes: Routes = [
  { path: '', loadComponent: serviceReport, data: { printPage: false } },
  { path: 'print', loadComponent: serviceReport, data: { printPage: true } },
];
