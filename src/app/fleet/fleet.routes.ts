import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';
import { toCome } from '../shared/not-there-yet/pages-to-come';
import { fleetGuard } from './fleet.guard';

/** A page that only a fleet's users get to see. */
const forFleets = { canActivate: [authGuard, fleetGuard] };

const toComeForFleets = (...paths: readonly string[]): Routes =>
  toCome(...paths).map((route) => ({ ...route, ...forFleets }));

export const fleetRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'vehicles' },
  ...toComeForFleets('employees', 'add-vehicle'),
  { path: 'jobs', redirectTo: 'appointments' },
  ...toComeForFleets(
    'appointments',
    'appointments/:action',
    'quotes',
    'quotes/:intendedRoute/:selected',
    'quotes/:intendedRoute',
  ),
  ...toCome('betasignup'),
  ...toComeForFleets('dashboard'),
  ...toComeForFleets('vehicles'),
  ...toCome('bulk-vehicles'),
];
