import { Component, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import {
  MAT_DIALOG_DATA,
  MatDialogClose,
  MatDialogContent,
  MatDialogRef,
  MatDialogTitle,
} from '@angular/material/dialog';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { firstValueFrom } from 'rxjs';
import type { UserRole } from '../../core/records/user-role';
import { AuthService } from '../../core/session/auth.service';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { SnackBarService } from '../snack-bar/snack-bar.service';

export interface RoleSelectDialogData {
  /** True if the user has asked to change the role. The user can then cancel. */
  readonly isChangeRequest: boolean;
}

/** Lets a user with several roles choose one of them to work in. Resolves when the dialog has closed. */
export async function openRoleSelectDialog(
  modal: VidadiModalService,
  data: RoleSelectDialogData,
): Promise<void> {
  const config = { data, width: '440px' };
  const dialog = modal.openWhole(RoleSelectDialogComponent, config, data.isChangeRequest);
  await firstValueFrom(dialog.afterClosed());
}

@Component({
  selector: 'app-role-select-dialog',
  imports: [MatButton, MatDialogClose, MatDialogContent, MatDialogTitle, MatRadioButton, MatRadioGroup],
  templateUrl: './role-select-dialog.component.html',
  styleUrl: './role-select-dialog.component.scss',
})
export class RoleSelectDialogComponent {
  private readonly dialogRef = inject<MatDialogRef<RoleSelectDialogComponent>>(MatDialogRef);
  private readonly roleService = inject(RoleService);
  private readonly snackBar = inject(SnackBarService);

  protected readonly isChangeRequest = inject<RoleSelectDialogData>(MAT_DIALOG_DATA).isChangeRequest;
  protected readonly roles = inject(UserService).getUserRoles() ?? [];
  private readonly currentRole = this.roleService.role;
  private readonly chosenRole = signal<UserRole | null>(null);
  /** The entry of the list for the chosen role. The stored role may be an older copy, or may no longer be on the list. */
  protected readonly selectedRole = computed(() => {
    const selected = this.chosenRole() ?? this.currentRole();
    return this.roles.find((role) => isSameRole(role, selected)) ?? null;
  });

  protected readonly options = this.roles.map((role) => ({
    role,
    name: camelCaseToString(role.roleName),
    place: placeOfRole(role),
  }));

  constructor() {
    // Another tab may have asked the same question, and received the answer.
    effect(() => {
      if (!this.isChangeRequest && this.currentRole()) this.dialogRef.close();
    });
    // The next user has other roles.
    inject(AuthService)
      .userChanges.pipe(takeUntilDestroyed())
      .subscribe(() => this.dialogRef.close());
  }

  protected choose(role: UserRole): void {
    this.chosenRole.set(role);
  }

  protected selectRole(): void {
    this.roleService.setUserRole(this.selectedRole());
    this.dialogRef.close();
    this.snackBar.show('Your role has been changed.', 3);
  }
}

function isSameRole(role: UserRole, other: UserRole | null): boolean {
  return role.id === other?.id && role.orgContext?.id === other.orgContext?.id;
}

export function placeOfRole({ orgContext, organizationDetails }: UserRole): string {
  const hub = orgContext?.hubId > 0 ? `${organizationDetails?.hubs?.[0]?.name ?? ''}/` : '';
  const region = orgContext?.regionId > 0 ? (organizationDetails?.regions?.[0]?.name ?? '') : '';
  return hub + region;
}

/** "fleetManager" reads "Fleet Manager". */
export function camelCaseToString(text: string): string {
  const words = text.replace(/[A-Z]/g, ' $&');
  return words.charAt(0).toUpperCase() + words.slice(1);
}
