import { VidadiModalHeaderComponent } from '../modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { AddPaymentMethodComponent } from './add-payment-method.component';

/** Lets the signed-in user add a card without leaving the page. */
export function openAddPaymentMethodDialog(modal: VidadiModalService): void {
  const dialog = modal.open(AddPaymentMethodComponent, VidadiModalHeaderComponent);
  const { header, content } = dialog.componentInstance;
  header.title.set('Add payment method');
  content.handleSuccessEvent.subscribe(() => dialog.close());
  content.clickBackEvent.subscribe(() => dialog.close());
}
