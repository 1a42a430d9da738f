import type { Injector } from '@angular/core';
import { faReceipt } from '@fortawesome/free-solid-svg-icons/faReceipt';
import type { ServiceItem } from '../../core/records/service-item';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { DiagWizardComponent } from './diag-wizard.component';
import type { DiagnosisRequest } from './diagnosis-request';

/**
 * Asks the customer questions to find out which service is needed. Returns this service with the notes for the
 * technician, or nothing if the customer closed the dialog. Pass the injector of the page, which stores the answers.
 */
export function openDiagWizard(
  modal: VidadiModalService,
  request: DiagnosisRequest,
  injector: Injector,
): Promise<ServiceItem | undefined> {
  return openComponentDialog(modal, DiagWizardComponent, {
    title: 'Diagnostic Input Form',
    icon: faReceipt,
    inputs: { request },
    closeOn: (wizard) => [wizard.complete],
    injector,
  });
}
