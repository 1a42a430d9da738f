import { openComponentDialog } from '../dialogs/component-dialog';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { AddPaymentMethodComponent } from './add-payment-method.component';

/** Lets the signed-in user add a card without leaving the page. Resolves when the dialog has closed. */
export function openAddPaymentMethodDialog(modal: VidadiModalService): Promise<void> {
  return openComponentDialog(modal, AddPaymentMethodComponent, {
    title: 'Add payment method',
    closeOn: ({ handleSuccessEvent, clickBackEvent }) => [handleSuccessEvent, clickBackEvent],
  });
}
