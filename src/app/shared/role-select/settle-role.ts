import type { Injector } from '@angular/core';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';

/**
 * After a sign-in: takes the user's only role, or asks which one to work in. Few users have several roles, so the dialog
 * is only loaded for them.
 */
export async function settleRole(injector: Injector): Promise<void> {
  const roles = injector.get(UserService).getUserRoles() ?? [];
  if (roles.length === 1) injector.get(RoleService).setUserRole(roles[0]);
  if (roles.length < 2) return;
  const [{ openRoleSelectDialog }, { VidadiModalService }] = await Promise.all([
    import('./role-select-dialog.component'),
    import('../modal/vidadi-modal.service'),
  ]);
  await openRoleSelectDialog(injector.get(VidadiModalService), { isChangeRequest: false });
}
