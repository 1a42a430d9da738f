import { openConfirmDialog } from '../../shared/dialogs/confirm-dialog-content.component';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';

/** Tells a fleet what went wrong. Resolves once the user has gone back to the page. */
export async function openErrorModal(
  modal: VidadiModalService,
  title: string,
  message: string,
): Promise<void> {
  await openConfirmDialog(modal, { header: title, message1: message }, { primary: 'Back' });
}
