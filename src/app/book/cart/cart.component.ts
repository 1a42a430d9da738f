import { DatePipe } from '@angular/common';
import { booleanAttribute, Component, computed, inject, input, model, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faCamera } from '@fortawesome/free-solid-svg-icons/faCamera';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { JobRequestService } from './job-request.service';
import { PromoCodeEntry } from './promo-code-entry';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { CatalogEntry } from '../../core/records/service-item';
import type { Contact } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { dateFromString } from '../../core/utilities/dates';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { openPhotosDialog } from '../../shared/photos/photos-dialog';
import { SchedulingWindowPipe } from '../../shared/pipes/scheduling-window.pipe';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';
import { VehicleFactsPipe } from '../../shared/pipes/vehicle-facts.pipe';
import { VehicleSelectorSearchComponent } from '../../shared/vehicle/vehicle-selector-search.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';
import { AddDiscountComponent } from './add-discount.component';
import { SummaryPriceComponent } from './summary-price.component';
import { SummaryPromoCodeDisplayComponent } from './summary-promo-code-display.component';
import { InfoBannerComponent } from './info-banner.component';
import { openPriceBreakdown } from '../../price/price-breakdown-dialog';
import { SummaryAddOnsComponent } from './summary-add-ons.component';
import { SummaryServicesComponent } from './summary-services.component';

/**
 * Shows the job request that is being booked, and what it costs. It reads both from the cart service, and tells its
 * host what the customer wants to do. On narrow windows it shows only the price and the vehicle.
 */
@Component({
  selector: 'app-cart',
  imports: [
    AddDiscountComponent,
    DatePipe,
    IconComponent,
    InfoBannerComponent,
    MatButton,
    SchedulingWindowPipe,
    SummaryAddOnsComponent,
    SummaryPriceComponent,
    SummaryPromoCodeDisplayComponent,
    SummaryServicesComponent,
    VehicleDisplayPipe,
    VehicleFactsPipe,
    VehicleSelectorSearchComponent,
    VidadiMessageComponent,
    VidadiSubheaderComponent,
    WaitingTextComponent,
  ],
  templateUrl: './cart.component.html',
  styleUrl: './cart.component.scss',
})
export class CartComponent {
  private readonly cart = inject(JobRequestService);
  private readonly modal = inject(VidadiModalService);
  private readonly userService = inject(UserService);
  protected readonly user = this.userService.user;

  /** Bind this input in both directions: the customer adds and deletes photos in the photo dialog. */
  readonly photos = model<readonly ProcessedPhoto[]>([]);
  readonly addOns = input<readonly CatalogEntry[]>([]);
  readonly selectedContact = input<Partial<Contact>>({});
  /** True while a signed-in customer chooses the vehicle elsewhere on the page. */
  readonly hideVehicle = input(false, { transform: booleanAttribute });
  readonly hideAddServicesButton = input(false, { transform: booleanAttribute });
  readonly showBookNowButton = input(false, { transform: booleanAttribute });
  readonly showCustomQuoteButton = input(true, { transform: booleanAttribute });
  readonly showPromoForm = input(true, { transform: booleanAttribute });
  readonly showPriceBreakdown = input(true, { transform: booleanAttribute });
  /** Asks the customer to check everything before booking it. */
  readonly showConfirmMessage = input(false, { transform: booleanAttribute });

  /** The customer has pressed "Get custom quote" or "Book now". */
  readonly clickCustomQuoteButton = output();
  readonly clickAddServices = output();
  /** The customer has chosen another vehicle or changed its mileage. The cart still holds the former record. */
  readonly vehicleChanged = output<Vehicle>();
  readonly openAddVehicleModal = output();
  readonly uncombinableService = output();
  readonly changedServices = output();

  protected readonly isNewFleetUser = computed(
    () => !!this.user().fleet && this.userService.isNewFleetUser(),
  );
  protected readonly quote = this.cart.quote;
  protected readonly jobRequest = this.cart.jobRequest;
  protected readonly isCustomQuote = computed(() => !this.quote().updating && this.cart.isCustomQuote());
  protected readonly hasServices = computed(() => this.jobRequest().services.length > 0);
  protected readonly knowsVehicle = computed(() => {
    const { year, make, model } = this.jobRequest().vehicle;
    return isNotEmpty(year) || isNotEmpty(make) || isNotEmpty(model);
  });
  protected readonly address = computed(() => {
    const { address = '', city = '', state = '' } = this.jobRequest().location;
    return address || city || state ? `${address} ${city}, ${state}` : '';
  });
  protected readonly start = computed(() => {
    const [slot] = this.jobRequest().times;
    return slot?.startDate ? dateFromString(slot.startDate) : null;
  });
  protected readonly market = this.cart.market;
  /** Read only once: visitors who get an account while they are booking continue to see the same cart. */
  protected readonly signedIn = inject(AuthService).loggedIn();

  protected readonly promoCode = inject(PromoCodeEntry);
  protected readonly icons = { add: faPlus, photos: faCamera };

  protected openBreakdown(): void {
    void openPriceBreakdown(this.modal, { quote: this.quote(), hideApprovals: true });
  }

  protected openPhotos(): void {
    void openPhotosDialog(this.modal, this.photos);
  }
}
