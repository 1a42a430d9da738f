import type { PaymentMethod } from '../../core/records/payment-method';
import { openComponentDialog } from '../dialogs/component-dialog';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { AddPaymentMethodComponent } from './add-payment-method.component';

/** Lets the signed-in user add a card without leaving the page. Returns the card, or null. */
export async function openAddPaymentMethodDialog(modal: VidadiModalService): Promise<PaymentMethod | null> {
  const added = await openComponentDialog(modal, AddPaymentMethodComponent, {
    title: 'Add payment method',
    closeOn: ({ selectedPaymentMethod, clickBackEvent }) => [selectedPaymentMethod, clickBackEvent],
  });
  return added ?? null;
}
