/*
 * Lets the customer pick a package and turns the pick into a bookable service. The data runs in a
 * chain: selecting a package loads its contents, the contents trigger a price request for
 * everything in it, and `finished` merges package and contents. Each link starts only when the one
 * before has a value, so a package without known contents is still bookable but gets no price
 * here. An entry without options skips the chain, and its own service is the result.
 */
import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { JobService } from '../../../../core/jobs/job.service';
import type { CatalogOption, ServiceItem } from '../../../../core/records/service-item';
import { answerOf } from '../../../../core/requests/reply-of';
import { UserService } from '../../../../core/user/user.service';
import { withPatience } from '../../../../platform/patience';
import { DisplayNewLinesPipe } from '../../../../shared/pipes/display-new-lines.pipe';
import { ListStringsPipe } from '../../../../shared/pipes/list-strings.pipe';
import { DisplayPriceComponent } from '../../../../shared/price/display-price.component';
import { VidadiSpinnerComponent } from '../../../../shared/spinners/vidadi-spinner.component';
import { BookingFlowPricingService } from '../../../cart/booking-flow-pricing.service';
import { JobRequestService } from '../../../cart/job-request.service';
import { addedPrice } from '../service-price';
import { ServicePanel } from '../service-panel';
import { MaintenanceServiceListComponent } from './maintenance-service-list.component';
import { asBooked, PackageContents, packageContents, ServiceBundle } from './package-contents';
import { FormattedTextDirective } from '../../../../shared/widgets/formatted-text.directive';

const COMPONENT = 'BundleServiceComponent';

/** The panel for packages: it asks which package the customer wants, and shows what it includes. */
@Component({
  selector: 'app-bundle-service',
  imports: [
    DisplayNewLinesPipe,
    DisplayPriceComponent,
    FormattedTextDirective,
    ListStringsPipe,
    MaintenanceServiceListComponent,
    MatFormField,
    MatLabel,
    MatOption,
    MatSelect,
    VidadiSpinnerComponent,
  ],
  templateUrl: './bundle-service.component.html',
  host: { class: 'stack' },
})
export class BundleServiceComponent extends ServicePanel {
  private readonly jobService = inject(JobService);
  private readonly pricingService = inject(BookingFlowPricingService);
  private readonly userService = inject(UserService);
  private readonly cart = inject(JobRequestService);

  protected readonly packages = computed(() => this.entry().options ?? []);
  /**
   * Can be set by a selection, and falls back to the wanted option whenever that changes.
   */
  protected readonly selectedPackage = linkedSignal<CatalogOption | undefined>(() => this.wantedOption());

  /**
   * Holds back `ready` while the contents are awaited. It is separate from the loading state of
   * the resource, because the wait ends when `withPatience` resolves.
   */
  private readonly awaitsContents = signal(false);
  protected readonly contents = resource({
    params: () => this.selectedPackage()?.service,
    loader: ({ params: service, abortSignal }) => {
      const contents = this.loadContents(service);
      this.awaitsContents.set(true);
      void withPatience(contents).then(() => {
        // Selecting another package aborts this load and starts a new one, which has set the flag
        // again. Without the test, the end of the old wait would clear it too early.
        if (!abortSignal.aborted) this.awaitsContents.set(false);
      });
      return contents;
    },
  });
  /**
   * Reading value() of a failed resource can throw, so hasValue() is asked first.
   */
  protected readonly shownContents = computed(() =>
    this.contents.hasValue() ? this.contents.value() : undefined,
  );
  private readonly totalPrice = resource({
    params: () => {
      const service = this.selectedPackage()?.service;
      const { bundledServices } = this.shownContents() ?? {};
      // Undefined keeps the loader from running. With two bundled services, three items are
      // priced: both of them and the package itself.
      return service && bundledServices ? [...bundledServices, asBooked(service)] : undefined;
    },
    loader: async ({ params: services }) => {
      const job = { vehicle: this.vehicle(), location: this.cart.jobRequest().location };
      const quote = await this.pricingService.getUnauthedServicePrice(job, null, services);
      return addedPrice(quote, this.selectedPackage()?.service) ?? 0;
    },
  });
  protected readonly contentsPrice = computed(() =>
    this.totalPrice.hasValue() ? this.totalPrice.value() : 0,
  );

  /**
   * Contents that are still missing when the wait is over don't block the booking.
   */
  override readonly ready = computed(() =>
    this.packages().length > 0 ? !!this.selectedPackage()?.service && !this.awaitsContents() : true,
  );

  override readonly finished = computed<ServiceItem | null>(() => {
    if (this.packages().length === 0) return this.entry().service ?? null;
    const service = this.selectedPackage()?.service;
    // The contents are spread last; while they are undefined, the spread adds nothing. The empty
    // notes replace any that the catalog service carries.
    return service ? { ...asBooked(service), notes: '', ...this.shownContents() } : null;
  });

  /** Returns the contents of a package. If they can't be loaded, the package can still be booked. */
  private async loadContents({ code = 0 }: ServiceItem): Promise<PackageContents> {
    const { zip } = this.userService.getCurrentUserData();
    const body = { serviceCodes: [code], zip, ...this.vehicle() };
    const reply = await answerOf(
      this.jobService.getServiceBundles<{ bundles?: readonly ServiceBundle[] }>(body, COMPONENT),
    );
    // One code was asked for, so only the first bundle is used.
    const [bundle] = reply?.bundles ?? [];
    // An empty object adds nothing to `finished` and leaves `totalPrice` without params.
    return bundle?.bundledProducts?.length ? packageContents(bundle) : {};
  }
}
