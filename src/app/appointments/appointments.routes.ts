import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { fleetRedirectGuard } from './list/fleet-redirect.guard';

/** The same page stands at all these addresses. */
const listOfAppointments = (...paths: readonly string[]): Routes =>
  paths.map((path) => ({
    path,
    canActivate: [authGuard, fleetRedirectGuard],
    loadComponent: () => import('./list/appointments.component').then((file) => file.AppointmentsComponent),
  }));

const changePage = () =>
  import('./change/change-appointment.component').then((file) => file.ChangeAppointmentComponent);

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

/** A technician's page for everybody, by the short name in its address. */
export const mechanicProfileRoutes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('./technician/mechanic-profile.component').then((file) => file.MechanicProfileComponent),
  },
];
