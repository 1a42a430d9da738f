import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { UserService } from '../user/user.service';
import { isPassedThrough } from './return-address';

/** Opens a page only once it is certain who is signed in, so that its guards and the page itself can rely on it. */
export const knownUserGuard: CanActivateFn = async (_, { url }) => {
  // The home page and the pages for signing in ask by themselves who is signed in. All other pages open even if nobody
  // is, or if the user's record could not be loaded.
  const needsNobody = url === '/' || isPassedThrough(url);
  if (!needsNobody) await inject(UserService).settled();
  return true;
};
