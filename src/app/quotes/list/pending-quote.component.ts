/*
 * Renders a card for a request that staff or a partner still have to deal with, so it offers no
 * booking, only deletion. The kinds of services in the request decide which of two texts stands at
 * the top. The same codes decide how each service is named: a custom one by the customer's notes,
 * the guarantee by a fixed text and the others by their name. Deleting is left to the parent,
 * which is told of the press by an event without a value.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faTrashCan } from '@fortawesome/free-solid-svg-icons/faTrashCan';
import { SERVICE_CODE } from '../../core/constants/services';
import type { JobRequest } from '../../core/records/job';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { ServiceFilterPipe } from '../../shared/pipes/service-filter.pipe';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';
import { QuoteContactComponent } from './quote-contact.component';

/** Shows a request that has no price yet. */
@Component({
  selector: 'app-pending-quote',
  imports: [
    ErrorComponent,
    IconComponent,
    MatButton,
    QuoteContactComponent,
    ServiceFilterPipe,
    VehicleDisplayPipe,
  ],
  template: `
    @if (error(); as error) {
      <app-error [error]="error" />
    }
    @if (noStartGuarantee()) {
      <h2>No-Start Guarantee Diagnostic</h2>
      <p>
        We've received your no-start guarantee request! We are working our tails off to get you scheduled. You
        should be hearing from us soon!
      </p>
    } @else {
      <h2>Pending Quote</h2>
      <p>
        We've received your request for a quote and are working our tails off to get a quote as soon as
        possible. You should be hearing from us soon!
      </p>
    }
    <dl class="facts">
      <div>
        <dt>Vehicle:</dt>
        <dd>{{ quote() | vehicleDisplay }}</dd>
      </div>
      <div>
        <dt>Requested services:</dt>
        <dd>
          @for (service of quote().services | serviceFilter; track $index) {
            <div>
              <strong>
                @switch (service.serviceCode) {
                  @case (codes.CUSTOM) {
                    {{ service.notes }}
                  }
                  @case (codes.NO_START_GUARANTEE) {
                    No-Start Guarantee
                  }
                  @default {
                    {{ service.name }}
                  }
                }
              </strong>
            </div>
          }
        </dd>
      </div>
    </dl>
    <app-quote-contact [quote]="quote()" />
    <button matButton="outlined" type="button" (click)="deleteQuote.emit()">
      <app-icon [icon]="icons.delete" />
      Delete quote
    </button>
  `,
  host: { class: 'card' },
})
export class PendingQuoteComponent {
  readonly quote = input.required<JobRequest>();
  /**
   * Null means that nothing went wrong, and the template then leaves out the error element
   * altogether.
   */
  readonly error = input<ErrorRecord | null>(null);
  readonly deleteQuote = output();

  /**
   * A template reaches only members of its class, so the imported constant needs a field to be
   * used in the cases above.
   */
  protected readonly codes = SERVICE_CODE;
  /**
   * One such service is enough: a request with a custom service and a guarantee gets the
   * guarantee's text. A request without a services array gives undefined, which the template
   * treats like false and so shows the general text.
   */
  protected readonly noStartGuarantee = computed(() =>
    this.quote().services?.some(({ serviceCode }) => serviceCode === SERVICE_CODE.NO_START_GUARANTEE),
  );
  protected readonly icons = { delete: faTrashCan };
}
