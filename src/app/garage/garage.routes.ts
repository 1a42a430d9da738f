import type { Routes } from '@angular/router';
import { authGuard } from '../core/session/auth.guard';

export const garageRoutes: Routes = [
  {
    path: '',
    canActivate: [authGuard],
    loadComponent: () => import('./page/car.component').then((file) => file.CarComponent),
  },
];

const serviceReport = () =>
  import('./service-report/service-report-page.component').then((file) => file.ServiceReportPageComponent);

export const serviceHistoryRoutes: Routes = [
  { path: '', loadComponent: serviceReport, data: { printPage: false } },
  { path: 'print', loadComponent: serviceReport, data: { printPage: true } },
];
