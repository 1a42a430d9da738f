import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NewuserService, Prospect } from '../../core/user/newuser.service';
import { notesOfPage, noteWithPage } from '../../core/utilities/history-notes';

type SignUp = Pick<Prospect, 'fromPromo' | 'promo'>;

/**
 * Returns how the visitor has signed up. The login page forgets visitors, but those who come back from there find the
 * same page again.
 */
export function signUpOf(newuserService: NewuserService): SignUp {
  const { fromPromo, promo } = newuserService.getProspect() ?? notesOfPage<SignUp>();
  return { fromPromo, promo };
}

/** Notes with the page how its visitor has signed up. */
export const noteSignUp = (newuserService: NewuserService) => noteWithPage(signUpOf(newuserService));

/** The offers are only shown to people who have signed up. */
export const promoProspectGuard: CanActivateFn = () =>
  signUpOf(inject(NewuserService)).fromPromo === true || inject(Router).createUrlTree(['/promo']);

/** The thank-you page is only shown to people whose code was accepted. */
export const promoCodeGuard: CanActivateFn = () =>
  !!signUpOf(inject(NewuserService)).promo || inject(Router).createUrlTree(['/promo']);
