import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';

/** Services and prices depend on the vehicle and the place. Answers whether the customer agrees to lose them. */
export async function confirmRestart(
  modal: VidadiModalService,
  changed: 'vehicle' | 'zip code',
): Promise<boolean> {
  const message = `If you change your ${changed} you will have to restart the quote process.`;
  const buttons = { primary: 'Restart quote process', secondary: 'Cancel' };
  const config = { disableClose: true, restoreFocus: false };
  return !!(await openErrorDialog(modal, { header: 'Are you sure?', message }, buttons, config));
}
