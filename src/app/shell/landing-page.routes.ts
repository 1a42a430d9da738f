import type { Routes } from '@angular/router';
import { bookingRoutes } from './booking.routes';
import { dynamicFlowGuard } from './guards/dynamic-flow.guard';
import { rivivaGuard } from './guards/riviva.guard';

/** The booking flows below the address of a co-branded landing page. */
export const landingPageRoutes: Routes = [
  { path: '', canActivate: [dynamicFlowGuard], children: bookingRoutes },
];

/** The landing page of the car dealer, which knows the vehicle. */
export const rivivaRoutes: Routes = [{ path: '', canActivate: [rivivaGuard], children: landingPageRoutes }];
