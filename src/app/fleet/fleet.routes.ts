import type { Routes } from '@angular/router';
import { toCome, toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

export const fleetRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'vehicles' },
  ...toComeSignedIn('employees', 'add-vehicle'),
  { path: 'jobs', redirectTo: 'appointments' },
  ...toComeSignedIn(
    'appointments',
    'appointments/:action',
    'quotes',
    'quotes/:intendedRoute/:selected',
    'quotes/:intendedRoute',
  ),
  ...toCome('betasignup'),
  ...toComeSignedIn('dashboard', 'vehicles'),
  ...toCome('bulk-vehicles'),
];
