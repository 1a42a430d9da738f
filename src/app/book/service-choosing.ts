import { Injector } from '@angular/core';
import type { ServiceItem } from '../core/records/service-item';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import { BookingAnswers } from './flow/booking-answers';
import type { ServiceChoice } from './services/service-choice';
import { openServiceDialog } from './services/service-dialog/service-dialog';

// What other areas need to let their users choose services as the booking does.
export { withChangedService, withPutService } from './cart/job-request-draft';
export {
  catalogEntryHasOptions,
  isCatalogEntryDetail,
  isCatalogEntryPartner,
} from './catalog/catalog-entries';
export type { CatalogParameters } from './catalog/catalog.service';
export { searchCatalog } from './catalog/catalog-search';
export { servicesOf } from './catalog/chosen-entries';
export { MatListCheckboxComponent } from './services/service-list/mat-list-checkbox.component';

/**
 * Asks the user to choose one of an entry's options. Answers the finished service, or nothing if the user closed the
 * dialog.
 */
export function openServiceOptions(
  modal: VidadiModalService,
  choice: ServiceChoice,
  parent: Injector,
): Promise<ServiceItem | undefined> {
  const injector = Injector.create({ parent, providers: [BookingAnswers] });
  return openServiceDialog(modal, { ...choice, optionsOnly: true }, injector);
}
