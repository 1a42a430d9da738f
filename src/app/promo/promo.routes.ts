import type { Routes } from '@angular/router';
import { NotThereYetComponent } from '../shared/not-there-yet/not-there-yet.component';
import { toCome } from '../shared/not-there-yet/pages-to-come';
import { marketRoutes } from './market-routes';

export const promoRoutes: Routes = [
  ...toCome(''),
  ...marketRoutes({ component: NotThereYetComponent }),
  ...toCome('thank-you', 'welcome-back', 'new-offer', 'special-offer', ':promoCode'),
];

export const promotionRoutes = toCome('', 'thank-you', ':promoCode');
