/*
 * Offers the add-ons passed in by the parent that are not in the cart yet, and puts one in the
 * cart when its box is clicked. A click first goes through the partner service's check against the
 * checked services. It then ends in one of two outputs: one reports a refused service, the other
 * that the cart has finished adding.
 */
import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { JobRequestService } from './job-request.service';
import { CurrencyService } from '../../core/currency.service';
import { PartnerService } from '../../core/jobs/partner.service';
import type { CatalogEntry, ServiceItem } from '../../core/records/service-item';
import { amountText } from '../../core/utilities/money';

/** Offers small services that go well with those in the cart. A press adds one. */
@Component({
  selector: 'app-summary-add-ons',
  template: `
    <ul>
      @for (addOn of offered(); track addOn.service.serviceCode) {
        <li>
          <label>
            <input type="checkbox" [checked]="false" (click)="clickAddOn($event, addOn)" />
            {{ addOn.name }}
          </label>
          <span class="price">{{ currency() }}{{ amountText(addOn.service.displayPrice) }}</span>
        </li>
      }
    </ul>
  `,
  styleUrl: './summary-list.scss',
  host: { '[hidden]': 'offered().length === 0' },
})
export class SummaryAddOnsComponent {
  private readonly cart = inject(JobRequestService);
  private readonly partnerService = inject(PartnerService);
  private readonly destroyRef = inject(DestroyRef);

  readonly addOns = input<readonly CatalogEntry[]>([]);
  readonly changedServices = output();
  /** The customer tried to add a service that can't be combined with the others. */
  readonly uncombinableService = output();

  protected readonly currency = inject(CurrencyService).symbol;
  protected readonly amountText = amountText;
  /**
   * An add-on without a service is dropped, because the template and the click handler both read
   * its service. An empty cart offers nothing, and the host then hides itself.
   */
  protected readonly offered = computed(() => {
    const { services } = this.cart.jobRequest();
    if (services.length === 0) return [];
    return this.addOns().flatMap(({ service, ...addOn }) =>
      service && !this.cart.hasService(service.serviceCode) ? { ...addOn, service } : [],
    );
  });

  protected async clickAddOn(
    click: Event,
    addOn: CatalogEntry & { readonly service: ServiceItem },
  ): Promise<void> {
    // The box is bound to a constant false, so Angular would not untick it if the browser ticked
    // it.
    click.preventDefault();
    if (!this.partnerService.isCombinableService(addOn, this.cart.checkedServices()))
      return this.uncombinableService.emit();
    await this.cart.addService(addOn.service);
    // The component can be destroyed while the cart is still adding, and emitting from a destroyed
    // output throws an error.
    if (!this.destroyRef.destroyed) this.changedServices.emit();
  }
}
