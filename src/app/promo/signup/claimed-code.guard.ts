import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { PromoSignupService } from './promo-signup.service';

/** Leads on whoever had to sign in for a code. It is no page. */
export const claimedCodeGuard: CanActivateFn = async ({ params }) => {
  const router = inject(Router);
  const promoCode = params['promoCode'] as string;
  if (!inject(AuthService).loggedIn()) return router.createUrlTree(['/promo', promoCode]);
  return router.parseUrl(await inject(PromoSignupService).pageAfterLogin(promoCode));
};
