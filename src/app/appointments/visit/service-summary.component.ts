import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faReceipt } from '@fortawesome/free-solid-svg-icons/faReceipt';
import type { ServiceLine, Visit } from '../../core/records/job';
import { MoneyPipe } from '../../shared/pipes/money.pipe';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';

/** Shows the services of an appointment, their vehicle and their price. The host can project further buttons. */
@Component({
  selector: 'app-service-summary',
  imports: [IconComponent, MatButton, MoneyPipe, VehicleDisplayPipe],
  template: `
    <h2>Service Summary</h2>
    <dl class="facts">
      <div>
        @if (visit().altPayer) {
          <dt>Your price:</dt>
          <dd>{{ visit().customerTotal | money }}</dd>
        } @else {
          <dt>Price:</dt>
          <dd>{{ visit().total | money }}</dd>
        }
      </div>
      <div>
        <dt>Vehicle:</dt>
        <dd>{{ visit() | vehicleDisplay }}</dd>
      </div>
      <div>
        <dt>Time estimate:</dt>
        <dd>{{ visit().serviceHours }}</dd>
      </div>
      <div>
        <dt>Service{{ (visit().services?.length ?? 0) > 1 ? 's' : '' }}:</dt>
        <dd>
          @for (service of services(); track $index) {
            <div>{{ service.name }}</div>
          }
        </dd>
      </div>
    </dl>
    @if (priceButtonId(); as id) {
      <button matButton="outlined" type="button" [id]="id" (click)="showPriceBreakdown.emit()">
        <app-icon [icon]="icons.price" />
        Price breakdown
      </button>
    }
    <ng-content />
  `,
  styles: `
    button {
      align-self: stretch;
    }
  `,
  host: { class: 'card' },
})
export class ServiceSummaryComponent {
  readonly visit = input.required<Visit>();
  /** The services to list. */
  readonly services = input.required<readonly ServiceLine[] | undefined>();
  /** The element id of the button that shows the price breakdown. Without an id there is no such button. */
  readonly priceButtonId = input('');
  readonly showPriceBreakdown = output();

  protected readonly icons = { price: faReceipt };
}
