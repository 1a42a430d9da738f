import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { SCREEN_WIDTH } from '../../core/constants/display';

/** Opens the quotes in place of the dashboard on phones, for which the dashboard isn't made. */
export const wideWindowGuard: CanActivateFn = () =>
  innerWidth >= SCREEN_WIDTH.MAX_MOBILE_WIDTH || inject(Router).createUrlTree(['/fleet/quotes']);
