import { openConfirmDialog } from '../../shared/dialogs/confirm-dialog-content.component';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';

/**
 * Warns customers that another vehicle or place removes their services, whose prices depend on it. Returns whether they
 * agree.
 */
export async function confirmRestart(
  modal: VidadiModalService,
  changed: 'vehicle' | 'zip code',
): Promise<boolean> {
  const message1 = `If you change your ${changed} you will have to restart the quote process.`;
  const buttons = { primary: 'Restart quote process', secondary: 'Cancel' };
  const config = { disableClose: true, restoreFocus: false };
  return !!(await openConfirmDialog(modal, { header: 'Are you sure?', message1 }, buttons, config));
}
