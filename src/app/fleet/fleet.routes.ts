/*
 * Maps the addresses below the fleet's root to their pages and sets the guards that each must
 * pass. Most pages are loaded when first opened, whereas the tabs of `FleetComponent` come with
 * this module.
 */
import type { Route, Routes, UrlSegment } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { dashboardGuard } from './dashboard/dashboard.guard';
import { FLEET_TABS, FleetComponent } from './fleet.component';
import { fleetGuard } from './fleet.guard';

/** For pages that only users of a fleet can open. */
const forFleets = { canActivate: [authGuard, fleetGuard] };

/**
 * The `:tab` route could take any single segment, but its `canMatch` accepts only the keys of
 * `FLEET_TABS`. So `employees` opens `FleetComponent`, while an unknown name is passed on to later
 * routes and never reaches the component's lookup of texts. `Object.hasOwn` also keeps out
 * inherited names such as `toString`.
 */
export const fleetRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'vehicles' },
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
    canActivate: [...forFleets.canActivate, dashboardGuard],
    // `dashboardGuard` comes on top of the two guards for fleets, so all three must agree.
    loadComponent: () =>
      import('./dashboard/fleet-dashboard.component').then((file) => file.FleetDashboardComponent),
  },
  {
    path: 'bulk-vehicles',
    canActivate: [authGuard],
    loadComponent: () =>
      import('./bulk-vehicles/bulk-vehicle.component').then((file) => file.BulkVehicleComponent),
  },
  // A single route, so that the page keeps its data when the tab changes.
  {
    path: ':tab',
    canMatch: [(_: Route, [tab]: UrlSegment[]) => Object.hasOwn(FLEET_TABS, tab.path)],
    component: FleetComponent,
    ...forFleets,
  },
];
