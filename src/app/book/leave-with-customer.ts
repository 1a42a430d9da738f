import { inject } from '@angular/core';
import { leaveWithUser } from '../core/session/auth.guard';
import { AuthService } from '../core/session/auth.service';
import { openConfirmDialog } from '../shared/dialogs/confirm-dialog-content.component';
import { VidadiModalService } from '../shared/modal/vidadi-modal.service';

/**
 * Nobody else may see what a customer has begun to book. If another tab ends the session, the customer reads why the
 * page has closed.
 */
export function leaveWithCustomer(isCustomers: () => boolean): void {
  const modal = inject(VidadiModalService);
  const authService = inject(AuthService);
  leaveWithUser(isCustomers, () => {
    const header = authService.loggedIn() ? 'Another account is signed in now.' : 'You have been signed out.';
    const message1 = 'This happened in another tab, so the booking that you had started here was closed.';
    void openConfirmDialog(modal, { header, message1 }, { primary: 'OK' });
  });
}
