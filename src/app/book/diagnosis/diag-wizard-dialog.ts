import type { Injector } from '@angular/core';
import { faReceipt } from '@fortawesome/free-solid-svg-icons';
import type { ServiceItem } from '../../core/records/service-item';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { DiagWizardComponent } from './diag-wizard.component';
import type { DiagnosisRequest } from './diagnosis-request';

/**
 * Finds out by questions which service it takes. Answers that service with the notes for the technician, or nothing
 * when the customer left. The injector is the opener's: the answers belong to its page.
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
