/*
 * Asks for a last confirmation, then disables the account and signs the user out. The opening
 * function waits for the dialog and turns its result into a boolean, while reasons that can be
 * shown appear in the dialog itself. Since a reply can get lost, the request comes with a way to
 * look up afterwards whether the account is gone. That lookup relies on the email address, which
 * is read before the request is sent.
 */
import { Component, inject, signal } from '@angular/core';
import { MatDialogContent, MatDialogRef } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ACCOUNT_STATUS } from '../../core/constants/users';
import { AskOnce } from '../../core/requests/ask-once';
import { done, failed, Outcome } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiModalDualButtonFooterComponent } from '../../shared/modal/vidadi-modal-dual-button-footer.component';
import { VidadiModalFooterComponent } from '../../shared/modal/vidadi-modal-footer.component';
import { VidadiModalHeaderComponent } from '../../shared/modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';

const COMPONENT = 'AccountDeletionConfirmationModalComponent';

/** Lets the signed-in user delete their account. Returns true if that failed without a reason to show. */
export async function openAccountDeletionDialog(modal: VidadiModalService): Promise<boolean> {
  const dialog = modal.openWhole<AccountDeletionConfirmationModalComponent, never, { error: boolean }>(
    AccountDeletionConfirmationModalComponent,
    { width: '440px' },
  );
  // A dialog that is dismissed by Escape or a click beside it closes without a result, which
  // counts as no error.
  return (await firstValueFrom(dialog.afterClosed()))?.error ?? false;
}

@Component({
  selector: 'app-account-deletion-confirmation-modal',
  imports: [
    ErrorComponent,
    FullPageSpinnerComponent,
    MatDialogContent,
    VidadiModalDualButtonFooterComponent,
    VidadiModalFooterComponent,
    VidadiModalHeaderComponent,
  ],
  template: `
    <app-vidadi-modal-header title="Delete Account" />
    <mat-dialog-content>
      @if (refusal(); as refusal) {
        <app-error [error]="refusal" />
      } @else {
        <p class="notice notice-error"><strong>Are you sure you want to delete your account?</strong></p>
      }
    </mat-dialog-content>
    @if (refusal()) {
      <app-vidadi-modal-footer buttonText="OK" (buttonClick)="closeModal()" />
    } @else {
      <app-vidadi-modal-dual-button-footer
        secondaryButtonText="Back"
        primaryButtonText="Confirm"
        [primaryButtonDisabled]="loading()"
        (secondaryButtonClick)="closeModal()"
        (primaryButtonClick)="deleteAccount()"
      />
    }
    @if (loading()) {
      <app-full-page-spinner>Deleting Account...</app-full-page-spinner>
    }
  `,
})
export class AccountDeletionConfirmationModalComponent {
  private readonly dialogRef =
    inject<MatDialogRef<AccountDeletionConfirmationModalComponent, { error: boolean }>>(MatDialogRef);
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly askOnce = inject(AskOnce);
  private readonly snackBar = inject(SnackBarService);
  private readonly router = inject(Router);

  /**
   * Guards against a second request and, through `closeModal`, against leaving while one is under
   * way.
   */
  protected readonly loading = signal(false);
  /**
   * Once set, it replaces the question with the reason and leaves OK as the only button, so the
   * request cannot be repeated from this dialog.
   */
  protected readonly refusal = signal<ErrorRecord | null>(null);

  protected closeModal(): void {
    if (!this.loading()) this.dialogRef.close({ error: false });
  }

  protected async deleteAccount(): Promise<void> {
    // The id comes from the session's token, not from the loaded user. Without one nothing is
    // sent.
    const userId = this.authService.getUserIdFromToken();
    if (this.loading() || !userId) return;
    // Has to start before the request, so that an end of the session during the wait is noticed
    // afterwards.
    const stillOpen = this.authService.watchSession();
    this.loading.set(true);
    // Blocks Escape and clicks beside the dialog; the Back button is covered by the check in
    // `closeModal`.
    this.dialogRef.disableClose = true;
    // Filled by `before` and read by `look`, which gets it through an arrow function and so sees
    // the value at the time of the call. It stays undefined if the user could not be read.
    let email: string | undefined;
    const outcome = await this.askOnce.ask({
      what: 'your request to delete the account',
      before: async () => {
        // Another tab may have changed the address since this page was loaded.
        email = (await withPatience(this.userService.readUser()))?.email;
        return null;
      },
      send: () => this.userService.disableUser({ userId, banished: false }),
      look: () => this.look(email),
      isCostly: true,
    });
    // Both locks are lifted before the session is checked, so the early return cannot leave a
    // dialog that does not close.
    this.loading.set(false);
    this.dialogRef.disableClose = false;
    if (!stillOpen()) return;

    // A failure without a code has no reason worth showing here; the dialog closes with `error:
    // true`, and the opening function returns true. An unknown outcome gets no header, because the
    // account may be deleted after all.
    if (outcome.is === 'done') this.leave();
    else if (outcome.is === 'unknown') this.refusal.set({ message: outcome.message });
    else if (outcome.is === 'failed' && outcome.code)
      this.refusal.set({ header: 'Unable to Delete Account', message: outcome.message });
    else this.dialogRef.close({ error: true });
  }

  /**
   * The dialog closes with `error: false` before the session is ended, so the opening function
   * reports no failure.
   */
  private leave(): void {
    this.snackBar.show('Your account is deleted successfully.', 3);
    this.dialogRef.close({ error: false });
    this.userService.logout();
    void this.router.navigate(['/login']);
  }

  /** Finds out whether the account is deleted. A refused session may also have ended for another reason. */
  private async look(email?: string): Promise<Outcome | null> {
    const user = await this.userService.readUser();
    // A user who can still be read settles it by status: disabled means done, anything else means
    // that the request had no effect.
    if (user) return user.status === ACCOUNT_STATUS.DISABLED ? done({}) : failed();
    // Without a user, the address is the only lead left. Only an explicit false counts as deleted;
    // a missing address or answer proves nothing.
    const account = email && (await answerOf(this.userService.checkAccountExists({ email }, COMPONENT)));
    if (account && account.userExists === false) return done({});
    // If the session has ended, this leads to the login page.
    await answerOf(this.userService.getUser());
    // Null leaves the question open, as neither check gave an answer.
    return null;
  }
}
