import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { consoleLog } from '../../platform/log';

/**
 * Asks a user with several roles which one to work in. It asks only once, even if the user closes the question without
 * an answer.
 */
export async function settleRole(injector: Injector): Promise<void> {
  const roleService = injector.get(RoleService);
  const roles = injector.get(UserService).getUserRoles() ?? [];
  if (roles.length < 2 || roleService.isSettled()) return;
  const { question } = roleService;
  const answered = question() ?? ask(injector).catch(consoleLog);
  question.set(answered);
  await answered;
  question.set(null);
}

async function ask(injector: Injector): Promise<void> {
  const roleService = injector.get(RoleService);
  const stillOpen = injector.get(AuthService).watchSession();
  const router = injector.get(Router);
  const { url } = router;
  // Only a few users have several roles, so the dialog loads only for them.
  const [{ openRoleSelectDialog }, { VidadiModalService }] = await Promise.all([
    import('./role-select-dialog.component'),
    import('../modal/vidadi-modal.service'),
  ]);
  await openRoleSelectDialog(injector.get(VidadiModalService), { isChangeRequest: false });
  // The dialog also closes when the user leaves the page. That is no answer.
  const isClosed = stillOpen() && router.url === url;
  if (isClosed && !roleService.isSettled()) roleService.setUserRole(null);
}
