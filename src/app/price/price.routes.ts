/*
 * Shows the price breakdown page at the address where these routes are mounted.
 */
import type { Routes } from '@angular/router';
import { PriceBreakdownPageComponent } from './breakdown/price-breakdown-page.component';

export const priceRoutes: Routes = [{ path: '', component: PriceBreakdownPageComponent }];
