import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { faChevronDown } from '@fortawesome/free-solid-svg-icons/faChevronDown';
import { faChevronUp } from '@fortawesome/free-solid-svg-icons/faChevronUp';
import { faCircleExclamation } from '@fortawesome/free-solid-svg-icons/faCircleExclamation';
import type { Vehicle } from '../../core/records/vehicle';
import { VehicleYearMakeModelDisplayPipe } from '../../shared/pipes/vehicle-year-make-model-display.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';
import { bitByBit } from '../list/bit-by-bit';
import { BulkJobRequestEntry, checkedServices } from './bulk-job-request';

const PANELS_AT_ONCE = 50;

/**
 * Shows all vehicles of a bulk quote with their services, so that the user can check them before they are sent.
 * Vehicles that need attention are expanded.
 */
@Component({
  selector: 'app-bulk-overview',
  imports: [IconComponent, VehicleYearMakeModelDisplayPipe],
  templateUrl: './bulk-overview.component.html',
  styleUrl: './bulk-overview.component.scss',
  host: { class: 'stack many' },
})
export class BulkOverviewComponent {
  readonly entries = input.required<readonly BulkJobRequestEntry[]>();
  /** The vehicles whose requests were refused. */
  readonly failures = input.required<readonly number[]>();
  readonly edited = output<Vehicle>();
  readonly removed = output<Vehicle>();

  /** The panels that the user has opened or closed, by the vehicle's id. */
  private readonly folds = linkedSignal<readonly number[], ReadonlyMap<number, boolean>>({
    source: this.failures,
    computation: () => new Map(),
  });
  private readonly panels = computed(() =>
    this.entries().map((entry) => {
      const { id = 0 } = entry.vehicle;
      const services = checkedServices(entry);
      const hasFailed = this.failures().includes(id);
      const isOpen = this.folds().get(id) ?? (hasFailed || services.length === 0);
      return { id, vehicle: entry.vehicle, services, hasFailed, isOpen };
    }),
  );

  protected readonly drawn = bitByBit(this.panels, PANELS_AT_ONCE);

  protected readonly icons = { open: faChevronUp, closed: faChevronDown, warning: faCircleExclamation };

  protected fold(id: number, isOpen: boolean): void {
    this.folds.update((folds) => new Map([...folds, [id, isOpen]]));
  }
}
