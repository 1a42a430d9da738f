import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { PromoSignupService } from './promo-signup.service';

/** Redirects people who had to sign in to use a code. The route has no page. */
export const claimedCodeGuard: CanActivateFn = async ({ params }) => {
  const router = inject(Router);
  const promoCode = params['promoCode'] as string;
  if (!inject(AuthService).loggedIn()) return router.createUrlTree(['/promo', promoCode]);
  return router.parseUrl(await inject(PromoSignupService).pageAfterLogin(promoCode));
};
