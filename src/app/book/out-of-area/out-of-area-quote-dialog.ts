import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';

/** Shows a price to customers outside the service area. They can't book there. */
export async function openOutOfAreaQuote(modal: VidadiModalService): Promise<void> {
  const code = await modal.load(() => import('./out-of-service-area-quote.component'));
  if (!code) return;
  await openComponentDialog(modal, code.OutOfServiceAreaQuoteComponent, {
    title: 'Vidadi Price Breakdown',
    icon: faCar,
    closeOn: ({ closeEvent }) => [closeEvent],
  });
}
