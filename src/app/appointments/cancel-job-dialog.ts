import { outputBinding } from '@angular/core';
import { faCalendarXmark } from '@fortawesome/free-solid-svg-icons/faCalendarXmark';
import { isJob, Visit } from '../core/records/job';
import { openComponentDialog } from '../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import type { CancelJobDialogResult } from './cancel/cancel-job-confirmation-modal.component';

/**
 * Lets a customer cancel an appointment, or a request for one. Returns what became of it. If the customer's list turns
 * out to be old, `replace` gets the present record.
 */
export async function openCancelJobDialog<Entry extends Visit>(
  modal: VidadiModalService,
  visit: Entry,
  replace: (now: Entry) => void,
  requestsCostFee = true,
): Promise<CancelJobDialogResult> {
  const code = await modal.load(() => import('./cancel/cancel-job-confirmation-modal.component'));
  if (!code) return { cancelSelected: false, error: false };
  const result = await openComponentDialog(modal, code.CancelJobConfirmationModalComponent, {
    title: 'Cancel Appointment',
    icon: faCalendarXmark,
    inputs: { visit, requestsCostFee },
    bindings: [
      outputBinding<Visit>('changed', (now) => {
        // A request that has become a job belongs to another list.
        if (isJob(now) === isJob(visit)) replace({ ...visit, ...now });
      }),
    ],
    closeOn: (content) => [content.closed],
  });
  return result ?? { cancelSelected: false, error: false };
}
