import { inputBinding } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { JobRequest } from '../core/records/job';
import { VidadiModalHeaderComponent } from '../shared/modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import { BookerComponent } from './booker/booker.component';

/**
 * Lets a customer choose place, time and payment method for a priced request, and books it. Answers whether it is an
 * appointment now. The given record stays as it is.
 */
export async function openBooker(modal: VidadiModalService, jobRequest: JobRequest): Promise<boolean> {
  const dialog = modal.open(BookerComponent, VidadiModalHeaderComponent, null, {
    bindings: [inputBinding('jobRequest', () => jobRequest)],
  });
  const { header, content: booker } = dialog.componentInstance;
  header.title.set(() => booker.heading().name);
  header.icon.set(() => booker.heading().icon);
  booker.closeEvent.subscribe(() => dialog.close());
  booker.addJobRequestSuccess.subscribe(() => dialog.close());
  await firstValueFrom(dialog.afterClosed());
  return booker.isBooked();
}
