import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { PartnerSignup } from './signup/partner-signup';

/** Leads signed-in customers to their appointments, since they don't need to sign up. */
export const visitorsOnly: CanActivateFn = () =>
  !inject(AuthService).loggedIn() || inject(Router).createUrlTree(['/appointments']);

/** Opens a page only if the visitor has chosen what it needs on an earlier page. */
export const onlyWith =
  (isChosen: (signup: PartnerSignup) => boolean): CanActivateFn =>
  () =>
    isChosen(inject(PartnerSignup)) || inject(Router).createUrlTree(['/']);

export const membersOnly: CanActivateFn = () =>
  !!inject(UserService).user().memberId || inject(Router).createUrlTree(['/appointments']);
