import type { Routes } from '@angular/router';
import { FLEET_MANAGER_TAB } from '../core/constants/fleet';
import { authGuard } from '../core/session/auth.guard';
import { wideWindowGuard } from './dashboard/wide-window.guard';
import { FleetComponent } from './fleet.component';
import { fleetGuard } from './fleet.guard';

/** A page that only a fleet's users get to see. */
const forFleets = { canActivate: [authGuard, fleetGuard] };

export const fleetRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'vehicles' },
  {
    path: 'employees',
    component: FleetComponent,
    ...forFleets,
    data: {
      component: FLEET_MANAGER_TAB.EMPLOYEES,
      heading: 'Employees',
      waitingType: 'loadingEmployees',
    },
  },
  {
    path: 'add-vehicle',
    component: FleetComponent,
    ...forFleets,
    data: { component: FLEET_MANAGER_TAB.VEHICLES, heading: 'Fleet Manager' },
  },
  { path: 'jobs', redirectTo: 'appointments' },
  ...['appointments', 'appointments/:action'].map((path) => ({
    path,
    ...forFleets,
    loadComponent: () =>
      import('./jobs/appointments/fleet-appointments.component').then(
        (file) => file.FleetAppointmentsComponent,
      ),
  })),
  ...['quotes', 'quotes/:intendedRoute', 'quotes/:intendedRoute/:selected'].map((path) => ({
    path,
    ...forFleets,
    loadComponent: () =>
      import('./jobs/quotes/fleet-quotes.component').then((file) => file.FleetQuotesComponent),
  })),
  {
    path: 'betasignup',
    loadComponent: () =>
      import('./early-access/beta-fleet-signup.component').then((file) => file.BetaFleetSignupComponent),
  },
  {
    path: 'dashboard',
    canActivate: [...forFleets.canActivate, wideWindowGuard],
    loadComponent: () =>
      import('./dashboard/fleet-dashboard.component').then((file) => file.FleetDashboardComponent),
  },
  {
    path: 'vehicles',
    component: FleetComponent,
    ...forFleets,
    data: {
      component: FLEET_MANAGER_TAB.VEHICLES,
      heading: 'Select Vehicles',
      waitingType: 'loadingVehicles',
    },
  },
  {
    path: 'bulk-vehicles',
    canActivate: [authGuard],
    loadComponent: () =>
      import('./bulk-vehicles/bulk-vehicle.component').then((file) => file.BulkVehicleComponent),
  },
];
