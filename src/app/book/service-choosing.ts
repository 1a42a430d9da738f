import { Injector } from '@angular/core';
import type { ServiceItem } from '../core/records/service-item';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import { BookingAnswers } from './flow/booking-answers';
import type { ServiceChoice } from './services/service-choice';
import { openServiceDialog } from './services/service-dialog/service-dialog';

// What a page with a list of its own needs to have services chosen as the booking does.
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

/** Asks in which of its options an entry is wanted. Answers the finished service, or nothing when the user left. */
export function openServiceOptions(
  modal: VidadiModalService,
  choice: ServiceChoice,
  parent: Injector,
): Promise<ServiceItem | undefined> {
  const injector = Injector.create({ parent, providers: [BookingAnswers] });
  return openServiceDialog(modal, { ...choice, optionsOnly: true }, injector);
}
