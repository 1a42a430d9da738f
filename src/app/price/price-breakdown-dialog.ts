import { faReceipt } from '@fortawesome/free-solid-svg-icons/faReceipt';
import { InputsOf, openComponentDialog } from '../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import type { PriceBreakdownComponent } from './breakdown/price-breakdown.component';

/**
 * Shows how the price of a quote, a job or a request is made up, and returns whether the customer has approved it. For
 * a finished job it saves the receipt instead.
 */
export async function openPriceBreakdown(
  modal: VidadiModalService,
  inputs: InputsOf<PriceBreakdownComponent>,
): Promise<boolean> {
  const code = await modal.load(() => import('./breakdown/price-breakdown.component'));
  if (!code) return false;
  let breakdown!: PriceBreakdownComponent;
  await openComponentDialog(modal, code.PriceBreakdownComponent, {
    title: 'Price Breakdown',
    icon: faReceipt,
    inputs,
    closeOn: (content) => {
      breakdown = content;
      return [content.closed, content.approved];
    },
  });
  return breakdown.isApproved();
}
