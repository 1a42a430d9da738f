import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { SCREEN_WIDTH } from '../../core/constants/display';
import { SETTINGS } from '../../platform/settings';

/**
 * Opens the quotes in place of the dashboard on phones, for which the dashboard isn't made, and in the phone app, which
 * doesn't contain it.
 */
export const dashboardGuard: CanActivateFn = () => {
  const hasDashboard = !inject(SETTINGS).app && innerWidth >= SCREEN_WIDTH.MAX_MOBILE_WIDTH;
  return hasDashboard || inject(Router).createUrlTree(['/fleet/quotes']);
};
