/*
 * Draws a checkbox for each offered service, a total and a button to schedule, but keeps no
 * selection of its own. A changed checkbox only emits its service; the new selection arrives
 * through the job request input, and the count of selected services follows from it. The total
 * tries its states in order: zero if nothing is selected, then the quote, then a spinner, then a
 * button that asks for the price again. As the quote comes before the spinner, a former price
 * stays visible, but dimmed, while the next one is loading.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { Quote } from '../../core/records/quote';
import { DisplayPriceComponent } from '../../shared/price/display-price.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { OfferedService, OfferedWork, selectedServices } from './offered-work';

/** Shows the work that a vehicle needs, with its price, and lets the customer choose what to book. */
@Component({
  selector: 'app-offered-work',
  imports: [DisplayPriceComponent, MatButton, VidadiSpinnerComponent],
  template: `
    <p>
      Keeping your car in good health will extend the life of your vehicle and and give you years of worry-
      free convenience. Based on your latest Service Report, here's how things are looking.
    </p>
    <p>
      <strong>
        We recommend scheduling the following {{ jobRequest().services.length }} services listed below.
      </strong>
    </p>
    <div class="choices">
      @for (service of jobRequest().services; track $index) {
        <label class="choice">
          <input type="checkbox" [checked]="service.selected" (change)="selectService.emit(service)" />
          <span>{{ service.name }}</span>
        </label>
      }
    </div>
    <p class="total" aria-live="polite" [class.former]="selectedCount() > 0 && !isPriced()">
      Total:
      @if (selectedCount() === 0) {
        <app-display-price [price]="0" />
      } @else if (quote()) {
        <app-display-price [price]="quote()?.details?.transactions?.[0]?.txnTotal" />
      } @else if (isPricing()) {
        <app-vidadi-spinner />
      } @else {
        <button type="button" class="link" (click)="askForPrice.emit()">Try again</button>
      }
    </p>
    <button
      matButton="filled"
      type="button"
      class="accent"
      [disabled]="!isPriced()"
      (click)="showSchedule.emit()"
    >
      Schedule service{{ selectedCount() > 1 ? 's' : '' }}
    </button>
  `,
  styles: `
    .total {
      font: var(--mat-sys-title-large);
      transition: opacity 0.15s;
    }

    .former {
      opacity: 0.6;
    }

    .accent {
      max-width: 30rem;
    }
  `,
  host: { class: 'card' },
})
export class OfferedWorkComponent {
  readonly jobRequest = input.required<OfferedWork>();
  /** Null as long as no price is known. */
  readonly quote = input<Quote | null>(null);
  /** Whether the quote is for the selected services. The former quote stays while a new price is being loaded. */
  readonly isPriced = input(false);
  /** A price is being loaded. */
  readonly isPricing = input(false);
  /**
   * Emits the service as it was before the click, so its selected flag still holds the old value.
   */
  readonly selectService = output<OfferedService>();
  readonly askForPrice = output();
  /**
   * Comes from a button that is disabled until the present selection has a price.
   */
  readonly showSchedule = output();

  /**
   * Decides between a total of zero and the quote, and whether the button says "service" or
   * "services".
   */
  protected readonly selectedCount = computed(() => selectedServices(this.jobRequest()).length);
}
