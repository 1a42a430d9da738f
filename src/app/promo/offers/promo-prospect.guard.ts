import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NewuserService } from '../../core/user/newuser.service';

/** Offers are for those who have signed up. */
export const promoProspectGuard: CanActivateFn = () =>
  inject(NewuserService).getProspect()?.fromPromo === true || inject(Router).createUrlTree(['/promo']);

/** Thanks are for those whose code was taken. */
export const promoCodeGuard: CanActivateFn = () =>
  !!inject(NewuserService).getProspect()?.promo || inject(Router).createUrlTree(['/promo']);
