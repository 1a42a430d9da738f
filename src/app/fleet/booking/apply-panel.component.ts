/*
 * Draws a checkbox for each vehicle's slot and one for all of them, on top of the state in
 * `ServiceToApply`. The panel has no selection of its own: clicks are passed to that object, and
 * what is checked is read back from it. Both outputs of a checkbox lead to the same call, so the
 * panel doesn't tell selecting from deselecting. A slot without a service is disabled, since its
 * vehicle has nothing to receive.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatListCheckboxComponent } from '../../book/for-fleets';
import { vehicleYearMakeModelDisplay } from '../../shared/pipes/vehicle-year-make-model-display.pipe';
import { bitByBit } from '../list/bit-by-bit';
import { ServiceToApply } from './service-to-apply';

const SLOTS_AT_ONCE = 50;

/** Lets the user copy a service that was chosen for one vehicle to the others. */
@Component({
  selector: 'app-apply-panel',
  imports: [MatButton, MatListCheckboxComponent],
  template: `
    <h2>{{ application.service()?.name }}</h2>
    <h3>Apply to other vehicles:</h3>
    @if (application.isUnavailable()) {
      <p class="notice">The service selected is not available to apply to one or more vehicles.</p>
    }
    <ul class="choices many">
      <li>
        <app-mat-list-checkbox
          [displayName]="{ text: 'All', bold: true, italic: true }"
          [checked]="application.isAppliedToAll()"
          (toggleSelection)="application.toggleAll()"
          (deselectEntryEvent)="application.toggleAll()"
        />
      </li>
      @for (slot of slots(); track slot.vehicle.id) {
        <li>
          <app-mat-list-checkbox
            [displayName]="{ label: slot.vehicle.label, text: yearMakeModel(slot.vehicle) }"
            [checked]="slot.isApplied"
            [disableEntry]="!slot.service"
            (toggleSelection)="application.toggle(slot)"
            (deselectEntryEvent)="application.toggle(slot)"
          />
        </li>
      }
    </ul>
    <button matButton="filled" type="button" (click)="application.stop()">Done</button>
  `,
  styles: `
    // Room for the focus ring.
    li {
      margin: -4px;
      padding: 4px;
    }
  `,
  host: { class: 'card', role: 'region', 'aria-label': 'Apply to other vehicles' },
})
export class ApplyPanelComponent {
  /**
   * The bulk quote page provides this object, so its catalog and this panel share one instance. It
   * must stay above `slots`, whose initializer reads it.
   */
  protected readonly application = inject(ServiceToApply);
  protected readonly slots = bitByBit(this.application.slots, SLOTS_AT_ONCE);
  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly yearMakeModel = vehicleYearMakeModelDisplay;
}
