/*
 * Shows the selected role with its place, and lets a user with several roles choose another in a
 * dialog. The card reads the role from the signal of RoleService, so it follows a change without
 * handling the dialog's result.
 */
import { Component, computed, inject } from '@angular/core';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import {
  camelCaseToString,
  openRoleSelectDialog,
  placeOfRole,
} from '../../shared/role-select/role-select-dialog.component';
import { IconComponent } from '../../shared/widgets/icon.component';

/** Shows the role in which a fleet's user works. */
@Component({
  selector: 'app-role-card',
  imports: [IconComponent],
  template: `
    <h2>User Role</h2>
    @if (role(); as role) {
      <div class="setting">
        <span>
          <strong>{{ role.name }}</strong>
          <span class="quiet">{{ role.place }}</span>
        </span>
        <span class="chip chip-success">
          <app-icon [icon]="icons.active" />
          Active
        </span>
        @if (hasChoice()) {
          <button type="button" class="link" (click)="change()">Change Role</button>
        }
      </div>
    }
  `,
  host: { class: 'card' },
})
export class RoleCardComponent {
  private readonly userService = inject(UserService);
  private readonly modal = inject(VidadiModalService);
  private readonly user = this.userService.user;
  private readonly selected = inject(RoleService).role;

  /**
   * Without a selected role this stays empty, and the template shows the heading alone.
   */
  protected readonly role = computed(() => {
    const role = this.selected();
    return role && { name: camelCaseToString(role.roleName), place: placeOfRole(role) };
  });
  /**
   * One role leaves nothing to choose, so the button needs at least two. A missing list counts as
   * 0.
   */
  protected readonly hasChoice = computed(
    () => !!this.user().roles && (this.userService.getUserRoles()?.length ?? 0) > 1,
  );
  protected readonly icons = { active: faCheck };

  /**
   * The result is deliberately not awaited; isChangeRequest tells the dialog that a role is being
   * changed.
   */
  protected change(): void {
    void openRoleSelectDialog(this.modal, { isChangeRequest: true });
  }
}
