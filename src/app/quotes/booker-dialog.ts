import { inputBinding, onIdle } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { JobRequest } from '../core/records/job';
import { VidadiModalHeaderComponent } from '../shared/modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';

const loadBooker = () => import('./booker/booker.component');

/** Loads the dialog's code once the page is idle. Needs an injection context. */
export const prepareBooker = () =>
  void onIdle()
    .then(loadBooker)
    .catch(() => undefined);

/**
 * Lets a customer choose place, time and payment method for a priced request, and books it. Answers true if the request
 * is no longer a quote. The given record does not change.
 */
export async function openBooker(modal: VidadiModalService, jobRequest: JobRequest): Promise<boolean> {
  const code = await modal.load(loadBooker);
  if (!code) return false;
  const dialog = modal.open(code.BookerComponent, VidadiModalHeaderComponent, null, {
    bindings: [inputBinding('jobRequest', () => jobRequest)],
  });
  const { header, content: booker } = dialog.componentInstance;
  header.title.set(() => booker.heading().name);
  header.icon.set(() => booker.heading().icon);
  booker.closeEvent.subscribe(() => dialog.close());
  booker.addJobRequestSuccess.subscribe(() => dialog.close());
  await firstValueFrom(dialog.afterClosed());
  return booker.isGone();
}
