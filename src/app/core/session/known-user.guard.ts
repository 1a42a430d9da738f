import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { UserService } from '../user/user.service';
import { isPassedThrough } from './return-address';

/** Lets a page open once it is certain who is signed in, so that neither its guards nor the page itself are wrong. */
export const knownUserGuard: CanActivateFn = async (_, { url }) => {
  // The home page and the choice of a password ask by themselves. The others open without a user, or because the record
  // can't be had.
  const needsNobody = url === '/' || isPassedThrough(url);
  if (!needsNobody) await inject(UserService).settled();
  return true;
};
