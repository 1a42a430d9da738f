/*
 * Derives from the chosen entry which panel asks about it and which of the customer's photos
 * belong to it. The panel itself is found through a view query, so its price and its finished
 * service are available only once it has been rendered. Everything except the report of a missing
 * panel follows the `choice` input when it changes.
 */
import { Component, computed, inject, input, OnInit, viewChild } from '@angular/core';
import type { ProcessedPhoto } from '../../../../core/records/photo';
import { UserService } from '../../../../core/user/user.service';
import { isOutOfArea } from '../../../../core/utilities/markets';
import { ErrorComponent } from '../../../../shared/errors/error.component';
import { VidadiModalService } from '../../../../shared/modal/vidadi-modal.service';
import { openPhotosDialog } from '../../../../shared/photos/photos-dialog';
import { BookingAnswers } from '../../../stored/booking-answers';
import { BundleServiceComponent } from '../bundle-service/bundle-service.component';
import { DetailingComponent } from '../detailing/detailing.component';
import { DynamicCatalogEntryService } from '../dynamic-catalog-entry.service';
import { OptionServiceComponent } from '../option-service/option-service.component';
import { PhotoThumbnailsComponent } from '../photo-thumbnails.component';
import type { ServiceChoice } from '../service-choice';
import { ServiceHeaderPriceComponent } from '../service-header-price.component';
import type { ServicePanel } from '../service-panel';
import { StandardServiceComponent } from '../standard-service/standard-service.component';
import { NewTiresComponent } from '../tires/new-tires.component';
import { TowingComponent } from '../towing/towing.component';
import { TransmissionComponent } from '../transmission/transmission.component';
import { UsedCarInspectionComponent } from '../used-car-inspection/used-car-inspection.component';
import { WindshieldReplacementComponent } from '../windshield/windshield-replacement.component';

/** Shows the details of a service: its name, its price, and the panel that asks about it. */
@Component({
  selector: 'app-service-shell',
  imports: [
    BundleServiceComponent,
    DetailingComponent,
    ErrorComponent,
    NewTiresComponent,
    OptionServiceComponent,
    PhotoThumbnailsComponent,
    ServiceHeaderPriceComponent,
    StandardServiceComponent,
    TowingComponent,
    TransmissionComponent,
    UsedCarInspectionComponent,
    WindshieldReplacementComponent,
  ],
  templateUrl: './service-shell.component.html',
  host: { class: 'stack' },
})
export class ServiceShellComponent implements OnInit {
  private readonly dynamicCatalogEntryService = inject(DynamicCatalogEntryService);
  private readonly modal = inject(VidadiModalService);
  private readonly answers = inject(BookingAnswers);
  private readonly user = inject(UserService).user;

  readonly choice = input.required<ServiceChoice>();
  /** The panel that asks about the service. The host gets the finished service from it. */
  readonly panel = viewChild<ServicePanel>('panel');

  protected readonly panelName = computed(() => this.dynamicCatalogEntryService.panelOf(this.choice().entry));
  /**
   * Photos are matched by the name of the entry, so the name has to be the one under which they
   * were stored.
   */
  protected readonly photos = computed(() =>
    this.answers.photos().filter(({ skuName }) => skuName === this.choice().entry.name),
  );
  /**
   * Only an amount of exactly 0 counts. While the price is loading, or if it couldn't be
   * determined, the amount is undefined and this stays false. It is also false before the panel
   * exists, and inside the service area whatever the price.
   */
  protected readonly hasNoPricing = computed(
    () => isOutOfArea(this.user().market) && this.panel()?.price()?.amount === 0,
  );

  ngOnInit(): void {
    // A required input can't be read in the constructor yet, so this waits for `ngOnInit`. It runs
    // once, for the first choice only.
    this.dynamicCatalogEntryService.reportMissingPanel(this.choice().entry);
  }

  protected showPhotos(photo: ProcessedPhoto): void {
    // The dialog gets the photos of all entries, not just the filtered ones shown here, together
    // with the photo that was picked.
    void openPhotosDialog(this.modal, this.answers.photos, photo);
  }
}
