/*
 * Lists the given services with their names and formatted prices under a heading, and renders
 * nothing for an empty list.
 */
import { Component, input } from '@angular/core';
import type { BundledService } from '../../../../core/records/service-item';
import { MoneyPipe } from '../../../../shared/pipes/money.pipe';

/** Shows what a maintenance package includes. */
@Component({
  selector: 'app-maintenance-service-list',
  imports: [MoneyPipe],
  template: `
    @if (intervalServices().length > 0) {
      <h3>Includes</h3>
      <dl class="prices">
        @for (service of intervalServices(); track $index) {
          <div>
            <dt>{{ service.name }}</dt>
            <dd>{{ service.price | money }}</dd>
          </div>
        }
      </dl>
    }
  `,
})
export class MaintenanceServiceListComponent {
  /**
   * Rows are tracked by position, so the same service may occur twice.
   */
  readonly intervalServices = input.required<readonly BundledService[]>();
}
