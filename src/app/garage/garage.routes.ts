import type { Routes } from '@angular/router';
import { toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

export const garageRoutes = toComeSignedIn('');

const serviceReport = () =>
  import('./service-report/service-report-page.component').then((file) => file.ServiceReportPageComponent);

// The data also keeps an address's query from choosing how the page looks.
export const serviceHistoryRoutes: Routes = [
  { path: '', loadComponent: serviceReport, data: { printPage: false } },
  { path: 'print', loadComponent: serviceReport, data: { printPage: true } },
];
