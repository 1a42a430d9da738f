import { inputBinding, onIdle } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { SeenPrice } from '../core/jobs/visits';
import type { JobRequest } from '../core/records/job';
import { VidadiModalHeaderComponent } from '../shared/modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import type { QuoteChange } from './booker/booker.component';

const loadBooker = () => import('./booker/booker.component');

/** Loads the dialog's code once the page is idle. Needs an injection context. */
export const prepareBooker = () =>
  void onIdle()
    .then(loadBooker)
    .catch(() => undefined);

/**
 * Lets a customer choose place, time and payment method for a priced request, and books it. Returns whether the request
 * is no longer a quote, or has at least changed since its page was loaded. The given record does not change. If its page
 * shows another price than the record, that is the `price`.
 */
export async function openBooker(
  modal: VidadiModalService,
  jobRequest: JobRequest,
  price?: SeenPrice,
): Promise<QuoteChange> {
  const code = await modal.load(loadBooker);
  if (!code) return null;
  const dialog = modal.open(code.BookerComponent, VidadiModalHeaderComponent, null, {
    bindings: [inputBinding('jobRequest', () => jobRequest), inputBinding('price', () => price)],
  });
  const { header, content: booker } = dialog.componentInstance;
  header.title.set(() => booker.heading().name);
  header.icon.set(() => booker.heading().icon);
  booker.closeEvent.subscribe(() => dialog.close());
  booker.addJobRequestSuccess.subscribe(() => dialog.close());
  await firstValueFrom(dialog.afterClosed());
  return booker.change();
}
