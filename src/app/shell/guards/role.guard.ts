import { inject, Injector } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { isPassedThrough } from '../../core/session/return-address';
import { UserService } from '../../core/user/user.service';
import { settleRole } from '../../shared/role-select/settle-role';

/** Lets a user choose a role before a page opens, because the page's requests depend on it. */
export const roleGuard: CanActivateFn = async (_, { url }) => {
  const injector = inject(Injector);
  if (url === '/' || isPassedThrough(url)) return true;
  await injector.get(UserService).settled();
  await settleRole(injector);
  return true;
};
