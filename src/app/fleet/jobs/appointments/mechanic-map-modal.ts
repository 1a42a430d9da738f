import { inputBinding, outputBinding } from '@angular/core';
import { faMapLocationDot } from '@fortawesome/free-solid-svg-icons/faMapLocationDot';
import { InProgressComponent } from '../../../appointments/in-progress.component';
import type { Job } from '../../../core/records/job';
import type { UserData } from '../../../core/records/user-data';
import { openComponentDialog } from '../../../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';

interface Followed {
  /** The job as it is now. */
  readonly job: () => Job;
  readonly userData: UserData;
  /** Receives the job when its status or its price changes while the map is open. */
  readonly changed: (job: Job) => void;
}

/** Opens a map that follows the technician of an active job. */
export async function openMechanicMapModal(
  modal: VidadiModalService,
  { job, userData, changed }: Followed,
): Promise<void> {
  await openComponentDialog(modal, InProgressComponent, {
    title: 'Map Technician',
    icon: faMapLocationDot,
    inputs: { userData, hidePriceBreakdown: true, traceOn: true },
    bindings: [inputBinding('job', job), outputBinding<Job>('jobChange', changed)],
  });
}
