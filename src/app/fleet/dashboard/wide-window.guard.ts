import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { SCREEN_WIDTH } from '../../core/constants/display';

/** The dashboard isn't made for phones. */
export const wideWindowGuard: CanActivateFn = () =>
  innerWidth >= SCREEN_WIDTH.MAX_MOBILE_WIDTH || inject(Router).createUrlTree(['/fleet/quotes']);
