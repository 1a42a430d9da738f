import { inject, Injector } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { isPassedThrough } from '../../core/session/return-address';
import { UserService } from '../../core/user/user.service';
import { settleRole } from '../../shared/role-select/settle-role';

/**
 * Opens a page only once it is certain who is signed in, and in which role, so that its guards, its requests and the
 * page itself can rely on it.
 */
export const knownUserGuard: CanActivateFn = async (_, { url }) => {
  const injector = inject(Injector);
  // The home page and the pages for signing in ask by themselves who is signed in. All other pages open even if nobody
  // is, or if the user's record could not be loaded.
  if (url === '/' || isPassedThrough(url)) return true;
  await injector.get(UserService).settled();
  await settleRole(injector);
  return true;
};
