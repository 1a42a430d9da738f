import { faCalendarXmark } from '@fortawesome/free-solid-svg-icons/faCalendarXmark';
import type { Visit } from '../core/records/job';
import { startOf } from '../core/records/job';
import { openComponentDialog } from '../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import type { CancelJobDialogResult } from './cancel/cancel-job-confirmation-modal.component';

/** Lets a customer cancel an appointment, or a request for one. Answers what became of it. */
export async function openCancelJobDialog(
  modal: VidadiModalService,
  visit: Visit,
  mayCostFee = true,
): Promise<CancelJobDialogResult> {
  const code = await modal.load(() => import('./cancel/cancel-job-confirmation-modal.component'));
  if (!code) return { cancelSelected: false, error: false };
  const result = await openComponentDialog(modal, code.CancelJobConfirmationModalComponent, {
    title: 'Cancel Appointment',
    icon: faCalendarXmark,
    inputs: {
      jobId: visit.id,
      isJobRequest: !('jobRequestId' in visit && visit.jobRequestId),
      start: startOf(visit),
      mayCostFee,
    },
    closeOn: (content) => [content.closed],
  });
  return result ?? { cancelSelected: false, error: false };
}
