import { Component, computed, DestroyRef, inject, output } from '@angular/core';
import { JobRequestService } from './job-request.service';
import { CurrencyService } from '../../core/currency.service';
import { PartnerService } from '../../core/jobs/partner.service';
import type { ServiceItem } from '../../core/records/service-item';
import { amountText, roundToCents } from '../../core/utilities/money';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';

/**
 * Lists the services of the cart with their prices. A service that the customer unchecks stays on the list, but has no
 * price and is not booked.
 */
@Component({
  selector: 'app-summary-services',
  imports: [VidadiMessageComponent],
  template: `
    @if (showMissingServiceWarning()) {
      <app-vidadi-message message="Please select at least one non-addon service." />
    }
    <ul>
      @for (service of services(); track $index) {
        <li>
          <label>
            <input type="checkbox" [checked]="service.checked" (click)="clickService($event, service)" />
            {{ service.name }}
          </label>
          @if (service.txnTotal) {
            <span class="price">
              @if (service.hasActiveDiscount) {
                {{ currency() }}{{ amountText(discounted(service)) }}
                <s>{{ currency() }}{{ amountText(service.txnTotal) }}</s>
              } @else {
                {{ currency() }}{{ amountText(service.txnTotal) }}
              }
            </span>
          }
        </li>
      }
    </ul>
  `,
  styleUrl: './summary-list.scss',
})
export class SummaryServicesComponent {
  private readonly cart = inject(JobRequestService);
  private readonly partnerService = inject(PartnerService);
  private readonly destroyRef = inject(DestroyRef);

  /** The customer tried to check a service that can't be combined with the others. */
  readonly uncombinableService = output();
  /** A service was added, and the new price has been loaded. */
  readonly changedServices = output();

  protected readonly currency = inject(CurrencyService).symbol;
  protected readonly amountText = amountText;
  protected readonly services = computed(() => this.cart.jobRequest().services);
  /** An add-on with a discount of its own counts as a service that can be booked alone. */
  protected readonly showMissingServiceWarning = computed(() =>
    this.cart.checkedServices().every(({ addon, productDiscountCode }) => addon && !productDiscountCode),
  );

  protected discounted({ txnTotal = 0, discountAmount = 0 }: ServiceItem): number {
    return roundToCents(txnTotal - discountAmount);
  }

  protected async clickService(click: Event, service: ServiceItem): Promise<void> {
    // The box shows whether the service is in the cart. The browser must not change it by itself.
    click.preventDefault();
    const checked = !service.checked;
    if (checked && !this.partnerService.isCombinableService(service, this.cart.checkedServices()))
      return this.uncombinableService.emit();
    await this.cart.setServiceChecked(service, checked);
    if (checked && !this.destroyRef.destroyed) this.changedServices.emit();
  }
}
