/*
 * Presents the request, place and payment method that it receives as inputs, and books nothing
 * itself. The one value it derives, the arrival window, follows from the request and the place.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import type { JobRequest } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import { SchedulingWindowPipe } from '../../shared/pipes/scheduling-window.pipe';
import { VehicleFactsPipe } from '../../shared/pipes/vehicle-facts.pipe';
import { DisplayPriceComponent } from '../../shared/price/display-price.component';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';
import { TickedServicesComponent } from '../../shared/widgets/ticked-services.component';
import { arrivalWindow } from '../arrival-window';

/** Shows everything that is about to be booked. */
@Component({
  selector: 'app-confirm-and-book',
  imports: [
    DatePipe,
    DisplayPriceComponent,
    SchedulingWindowPipe,
    TickedServicesComponent,
    VehicleFactsPipe,
    VidadiSubheaderComponent,
  ],
  templateUrl: './confirm-and-book.component.html',
  styles: `
    app-display-price {
      font: var(--mat-sys-display-small);
    }
  `,
  host: { class: 'stack' },
})
export class ConfirmAndBookComponent {
  /**
   * `startTime` is added to the type because the chosen time is merged into the request before it
   * is booked.
   */
  readonly jobRequest = input.required<JobRequest & { readonly startTime?: number }>();
  readonly selectedLocation = input.required<Location>();
  readonly selectedPaymentMethod = input<PaymentMethod | null>();

  /**
   * Recomputed when either input changes. The market of the place wins over that of the request,
   * which serves as the fallback if the place has none.
   */
  protected readonly arrivalWindow = computed(() =>
    arrivalWindow(this.jobRequest(), this.selectedLocation()),
  );
}
