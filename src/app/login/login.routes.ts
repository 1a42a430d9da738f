import { inject } from '@angular/core';
import { CanActivateFn, Router, Routes } from '@angular/router';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { pathOf } from '../core/utilities/page';
import { findOpenedLink, passwordLinkGuard } from './password-link/password-link.guard';

/**
 * Protects a user who has signed in in another tab, since the login page signs people out. This is the case if somebody
 * is signed in although this tab shows the home page, or has shown the login page before a reload.
 */
const notSignedInElsewhere: CanActivateFn = async () => {
  const router = inject(Router);
  const authService = inject(AuthService);
  const userService = inject(UserService);
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const isReload = start?.type === 'reload' || start?.type === 'back_forward';
  // A refused session also leads to the login page, maybe before the reloaded page has opened. In that case it is not
  // the login page that was reloaded.
  const isFirst = router.currentNavigation()?.id === 1;
  const isForVisitors = router.navigated ? pathOf(router.url) === '/' : isReload && isFirst;
  if (!isForVisitors || !authService.loggedIn()) return true;
  await userService.settled();
  return !authService.loggedIn() || router.createUrlTree([userService.firstPage()]);
};

export const loginRoutes: Routes = [
  {
    path: '',
    canActivate: [notSignedInElsewhere],
    loadComponent: () => import('./login-page/login-page.component').then((file) => file.LoginPageComponent),
  },
];

export const forgotPasswordRoutes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('./forgot-password/forgot-password.component').then((file) => file.ForgotPasswordComponent),
  },
];

/** Without a link or a session, people sign in first, and then get to the account page. */
const linkOrSession: CanActivateFn = async () => {
  const authService = inject(AuthService);
  const userService = inject(UserService);
  const router = inject(Router);
  if (await findOpenedLink()) return true;
  await userService.settled();
  return authService.loggedIn() || router.createUrlTree(['/account']);
};

export const resetPasswordRoutes: Routes = [
  {
    path: '',
    canActivate: [passwordLinkGuard, linkOrSession],
    resolve: { link: findOpenedLink },
    loadComponent: () =>
      import('./reset-password/reset-password.component').then((file) => file.ResetPasswordComponent),
  },
];

export const activateAccountRoutes: Routes = [
  {
    path: '',
    canActivate: [passwordLinkGuard],
    resolve: { link: findOpenedLink },
    loadComponent: () =>
      import('./activate-account/activate-account.component').then((file) => file.ActivateAccountComponent),
  },
];

export const activateBootstrappedAccountRoutes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('./activate-bootstrapped-account/activate-bootstrapped-account.component').then(
        (file) => file.ActivateBootstrappedAccountComponent,
      ),
  },
];

const signupPage = () =>
  import('./signup/signup-page.component').then(({ SignupPageComponent }) => SignupPageComponent);

export const signupRoutes: Routes = [
  { path: '', loadComponent: signupPage },
  { path: ':salesRep', loadComponent: signupPage, data: { isFleet: true } },
];
