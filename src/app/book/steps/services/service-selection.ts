import { inject, Injectable, Injector } from '@angular/core';
import { DEFAULT_PRODUCT_ID, SERVICE_CODE } from '../../../core/constants/services';
import { ConstantsService } from '../../../core/constants.service';
import { PartnerService } from '../../../core/jobs/partner.service';
import type { CatalogEntry, ServiceItem } from '../../../core/records/service-item';
import type { Vehicle } from '../../../core/records/vehicle';
import { AuthService } from '../../../core/session/auth.service';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { UserService } from '../../../core/user/user.service';
import { isOutOfArea } from '../../../core/utilities/markets';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { SnackBarService } from '../../../shared/snack-bar/snack-bar.service';
import { MileageUpdateService } from '../../../shared/vehicle/mileage-update.service';
import { isSelected, servicesOf } from '../../catalog/chosen-entries';
import { openDiagWizard } from '../../diagnosis/diag-wizard-dialog';
import type { DiagnosisRequest } from '../../diagnosis/diagnosis-request';
import { BookingFlow } from '../../pages/booking-flow';
import type { StepOutcome } from '../booking-step';
import { JobRequestService } from '../../cart/job-request.service';
import { openOutOfAreaQuote } from '../../out-of-area/out-of-area-quote-dialog';
import { ChosenTime } from '../schedule/chosen-time';
import { BookedVehicleService } from '../vehicle/booked-vehicle.service';
import { DynamicCatalogEntryService } from './dynamic-catalog-entry.service';
import { openServiceDialog } from './service-dialog/service-dialog';

/** The booking has always had this name in the event log. */
const COMPONENT = 'dynamic-flow';

/** Does what customers can do with the entries of the catalog: open one, add it, remove it, and continue. */
@Injectable()
export class ServiceSelection {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly chosenTime = inject(ChosenTime);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly mileageUpdate = inject(MileageUpdateService);
  private readonly snackBar = inject(SnackBarService);
  private readonly partnerService = inject(PartnerService);
  private readonly constantsService = inject(ConstantsService);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly dynamicCatalogEntryService = inject(DynamicCatalogEntryService);
  private readonly modal = inject(VidadiModalService);
  private readonly injector = inject(Injector);

  readonly describeVehicle = (answers: Vehicle) => this.bookedVehicle.describe(answers);

  /**
   * Asks for the details of an entry, and puts the finished service into the cart. `catalog` is the list that contains
   * the entry: a diagnosis may lead to another entry of this list.
   */
  async open(
    entry: CatalogEntry,
    catalog: readonly CatalogEntry[],
    selectedProductId?: number,
  ): Promise<void> {
    if (this.isDiagWizardService(entry)) return void (await this.diagnose(entry, catalog));
    if (!this.canBeChosen(entry)) return void this.flow.showUncombinable();

    const { services, vehicle } = this.cart.jobRequest();
    const held = servicesOf(entry, services);
    const chosen = held.find((service) => service.checked) ?? held[0];
    const { describeVehicle } = this;
    const choice = { entry, chosen, selectedProductId, vehicle, describeVehicle };
    const service = await openServiceDialog(this.modal, choice, this.injector);
    if (!service) return;
    // The cart contains an entry with only one of its options, so a new option replaces the former one.
    await this.addToCart(service, servicesOf(entry, this.cart.jobRequest().services));
    // Outside the service area, customers can only get a price.
    if (isOutOfArea(this.userService.getCurrentUserData().market)) await openOutOfAreaQuote(this.modal);
  }

  /**
   * Asks the customer questions to find the right service, and puts it into the cart. Returns whether there is one. In
   * `more` a page can pass details about its customer, and allow photos.
   */
  async diagnose(
    sku: CatalogEntry,
    catalog: readonly CatalogEntry[],
    more: Pick<DiagnosisRequest, 'context' | 'showPhotoButton'> = {},
  ): Promise<boolean> {
    if (!this.canBeChosen(sku)) {
      void this.flow.showUncombinable();
      return false;
    }

    const { fleet } = this.userService.getCurrentUserData();
    const { FLEET_CAR_WONT_START, FLEET_DIAG } =
      this.constantsService.getAppConstants().catalogEntryIds ?? {};
    const isAboutStarting = !!sku.id && [FLEET_CAR_WONT_START, FLEET_DIAG].includes(sku.id);
    const request = {
      sku,
      catalog,
      defaultProductId: fleet ? DEFAULT_PRODUCT_ID.FLEET_DIAGNOSTIC : DEFAULT_PRODUCT_ID.DIAGNOSTIC,
      startingCategory: isAboutStarting ? 'starting' : undefined,
      ...more,
    };
    const service = await openDiagWizard(this.modal, request, this.injector);
    if (service) await this.addToCart(service);
    return !!service;
  }

  async remove(entry: CatalogEntry): Promise<void> {
    const held = servicesOf(entry, this.cart.checkedServices());
    await Promise.all(held.map((service) => this.cart.setServiceChecked(service, false)));
    await this.chosenTime.verify();
  }

  /** Completes the step that asks for services. Several pages have such a step. */
  async complete(): Promise<StepOutcome> {
    if (this.mileageUpdate.isPending())
      return {
        step: 'vehicle',
        header: 'Oops!',
        message: 'Please update the mileage of your vehicle first.',
      };
    if (this.cart.checkedServices().length === 0) {
      this.snackBar.show('You must select at least one service.', 3);
      return false;
    }
    if (isOutOfArea(this.userService.getCurrentUserData().market)) {
      await openOutOfAreaQuote(this.modal);
      return false;
    }
    if (!this.cart.isCustomQuote()) return this.chosenTime.verify();
    return !this.flow.isLastStep() || 'book';
  }

  private isDiagWizardService({ productId }: CatalogEntry): boolean {
    return !!productId && productId === this.constantsService.getProductIdValue().DIAGNOSTIC;
  }

  /**
   * Customers can always open an entry again that is in the cart. They can choose others only if these can be combined
   * with the cart.
   */
  private canBeChosen(entry: CatalogEntry): boolean {
    const { DIAGNOSTIC } = this.constantsService.getProductIdValue();
    return (
      isSelected(entry, this.cart.jobRequest().services, DIAGNOSTIC) ||
      this.partnerService.isCombinableService(entry, this.cart.checkedServices())
    );
  }

  /** Puts a finished service into the cart. It replaces the services in `replaced`. */
  async addToCart(service: ServiceItem, replaced: readonly ServiceItem[] = []): Promise<void> {
    const { serviceCode = 0, productId = 0, notes } = service;
    const isNew = !this.cart.hasService(serviceCode);
    const priced = this.cart.putService(service, replaced);
    const hasJobNotes =
      serviceCode === SERVICE_CODE.CUSTOM || this.dynamicCatalogEntryService.productIds.includes(productId);
    if (hasJobNotes) this.cart.addNotes(serviceCode, notes);

    await priced;
    if (isNew) this.trackLead();
  }

  private trackLead(): void {
    const { total = 0 } = this.cart.quote();
    this.eventTrackingService.logLead(this.authService.loggedIn(), total, COMPONENT);
  }
}
