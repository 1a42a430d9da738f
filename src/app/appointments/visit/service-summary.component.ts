import { CurrencyPipe } from '@angular/common';
import { Component, input } from '@angular/core';
import type { Job, JobRequest, ServiceLine } from '../../core/records/job';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';

/** What will be done or was done, to which vehicle and for how much. Buttons go inside. */
@Component({
  selector: 'app-service-summary',
  imports: [CurrencyPipe, VehicleDisplayPipe],
  template: `
    <h2>Service Summary</h2>
    <dl class="facts">
      <div>
        @if (visit().altPayer) {
          <dt>Your price:</dt>
          <dd>{{ visit().customerTotal | currency: 'USD' }}</dd>
        } @else {
          <dt>Price:</dt>
          <dd>{{ visit().total | currency: 'USD' }}</dd>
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
    <ng-content />
  `,
  host: { class: 'card' },
})
export class ServiceSummaryComponent {
  readonly visit = input.required<Job | JobRequest>();
  /** Those to be listed. */
  readonly services = input.required<readonly ServiceLine[] | undefined>();
}
