/*
 * Maps the empty path to a lazily loaded page that `authGuard` must first admit.
 */
import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';

export const garageRoutes: Routes = [
  {
    path: '',
    canActivate: [authGuard],
    loadComponent: () => import('./page/car.component').then((file) => file.CarComponent),
  },
];
