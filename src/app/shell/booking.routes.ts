import type { Routes } from '@angular/router';
import { bookRoutes } from '../book/book.routes';
import { prepopulateGuard } from '../book/pages/prepopulate.guard';
import { bulkJobRequestGuard, fleetUserGuard } from '../fleet/booking.guards';

/** All pages that book, also those of fleets. They open below "/book" and below landing pages. */
export const bookingRoutes: Routes = [
  ...bookRoutes,
  {
    path: 'fleet',
    loadComponent: () => import('../fleet/booking-pages').then((file) => file.FleetFlowComponent),
    canActivate: [prepopulateGuard, fleetUserGuard],
  },
  {
    path: 'bulk-quote',
    loadComponent: () => import('../fleet/booking-pages').then((file) => file.BulkJobRequestComponent),
    canActivate: [bulkJobRequestGuard],
  },
];
