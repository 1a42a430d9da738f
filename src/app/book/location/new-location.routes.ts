/*
 * Loads the page for a new location on demand, once `authGuard` has let the user in.
 */
import type { Routes } from '@angular/router';
import { authGuard } from '../../core/session/auth.guard';

export const newLocationRoutes: Routes = [
  {
    path: '',
    canActivate: [authGuard],
    loadComponent: () =>
      import('./new-location-page.component').then((file) => file.NewLocationPageComponent),
  },
];
