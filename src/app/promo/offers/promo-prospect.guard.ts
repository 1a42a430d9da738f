import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NewuserService } from '../../core/user/newuser.service';

/** The offers are only shown to people who have signed up. */
export const promoProspectGuard: CanActivateFn = () =>
  inject(NewuserService).getProspect()?.fromPromo === true || inject(Router).createUrlTree(['/promo']);

/** The thank-you page is only shown to people whose code was accepted. */
export const promoCodeGuard: CanActivateFn = () =>
  !!inject(NewuserService).getProspect()?.promo || inject(Router).createUrlTree(['/promo']);
