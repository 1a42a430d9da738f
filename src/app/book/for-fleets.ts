import { Injector } from '@angular/core';
import type { ServiceItem } from '../core/records/service-item';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import { BookingAnswers } from './stored/booking-answers';
import type { ServiceChoice } from './steps/services/service-choice';
import { openServiceDialog } from './steps/services/service-dialog/service-dialog';

// What the fleet portal uses to let its users choose services, and to send and find bookings, as the booking does.
export { JobRequestService } from './cart/job-request.service';
export { withChangedService, withPutService } from './cart/job-request-draft';
export {
  catalogEntryHasOptions,
  isCatalogEntryDetail,
  isCatalogEntryPartner,
} from './catalog/catalog-entries';
export type { CatalogParameters } from './catalog/catalog.service';
export { BookingFlowCatalogService } from './catalog/booking-flow-catalog.service';
export { searchCatalog } from './catalog/catalog-search';
export { servicesOf } from './catalog/chosen-entries';
export { LastBooking, quotesOf, wasMade } from './checkout/last-booking';
export { SentBookings } from './checkout/sent-bookings';
export { leaveWithCustomer } from './pages/leave-with-customer';
export { MatListCheckboxComponent } from './steps/services/service-list/mat-list-checkbox.component';

/**
 * Asks the user to choose one of an entry's options. Returns the finished service, or nothing if the user closed the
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
