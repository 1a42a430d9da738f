/*
 * Imports the report component on demand and opens it in a dialog that closes when the component
 * emits closeServiceReportEvent.
 */
import { faClipboardList } from '@fortawesome/free-solid-svg-icons/faClipboardList';
import { openComponentDialog } from '../shared/dialogs/component-dialog';
import type { VidadiModalConfig, VidadiModalService } from '../shared/modal/vidadi-modal.service';

/** Shows the service report of a job over the page. Resolves when it has closed. */
export async function openServiceReportDialog(
  modal: VidadiModalService,
  jobId: number,
  config?: VidadiModalConfig,
): Promise<void> {
  const code = await modal.load(() => import('./service-report/service-report.component'));
  // Without the loaded module there is nothing to open, so the promise resolves with no dialog
  // shown.
  if (!code) return;
  // The caller's config is spread last, so its title, width or even inputs replace those given
  // here.
  await openComponentDialog(modal, code.ServiceReportComponent, {
    title: 'Service Report',
    icon: faClipboardList,
    inputs: { jobId },
    closeOn: ({ closeServiceReportEvent }) => [closeServiceReportEvent],
    width: '800px',
    ...config,
  });
}
