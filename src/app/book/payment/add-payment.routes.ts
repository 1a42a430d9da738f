/*
 * Puts the lazily loaded payment page at the area's root path, behind a guard.
 */
import type { Routes } from '@angular/router';
import { authGuard } from '../../core/session/auth.guard';

export const addPaymentRoutes: Routes = [
  {
    path: '',
    canActivate: [authGuard],
    loadComponent: () => import('./add-payment.component').then((file) => file.AddPaymentComponent),
  },
];
