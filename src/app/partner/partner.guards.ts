import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { PartnerSignup } from './signup/partner-signup';

/** Customers have no need to sign up. */
export const visitorsOnly: CanActivateFn = () =>
  !inject(AuthService).loggedIn() || inject(Router).createUrlTree(['/appointments']);

/** A page on the way to the enrolment makes no sense without what was to be chosen before. */
export const onlyWith =
  (isChosen: (signup: PartnerSignup) => boolean): CanActivateFn =>
  () =>
    isChosen(inject(PartnerSignup)) || inject(Router).createUrlTree(['/']);

export const membersOnly: CanActivateFn = () =>
  !!inject(UserService).user().memberId || inject(Router).createUrlTree(['/appointments']);
