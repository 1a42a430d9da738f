import { Component, computed, inject, input, model, signal } from '@angular/core';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons/faTriangleExclamation';
import { SCREEN_WIDTH } from '../../../core/constants/display';
import type { UserData } from '../../../core/records/user-data';
import type { Vehicle } from '../../../core/records/vehicle';
import { DigitsOnlyDirective } from '../../../shared/forms/digits-only.directive';
import { VehicleDisplayPipe } from '../../../shared/pipes/vehicle-display.pipe';
import { VehicleYearMakeModelDisplayPipe } from '../../../shared/pipes/vehicle-year-make-model-display.pipe';
import { MileageRuleService } from '../../../shared/vehicle/mileage-rule.service';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { isWideWindow } from '../../list/wide-window';
import { mileageOf, mileageText } from '../../../shared/vehicle/vehicle-mileage';
import type { VehicleUpdate } from '../vehicle-changes.service';

/** The height of a row, in pixels. */
const ROW_HEIGHT = { wide: 56, narrow: 128 };
/** More rows than fit into any window. Some of them are drawn above and below the visible ones. */
const DRAWN_ROWS = 60;
const ROWS_TO_SPARE = 15;

/** The entered mileages by the vehicle's id. A form with thousands of fields would be too slow. */
export type MileageEntries = ReadonlyMap<number, string>;

/**
 * Asks for the present mileage of vehicles before services are chosen. The host has the buttons, and saves the result.
 */
@Component({
  selector: 'app-update-mileage',
  imports: [DigitsOnlyDirective, IconComponent, VehicleDisplayPipe, VehicleYearMakeModelDisplayPipe],
  templateUrl: './update-mileage.component.html',
  styleUrl: './update-mileage.component.scss',
})
export class UpdateMileageComponent {
  private readonly mileageRule = inject(MileageRuleService);

  readonly vehicles = input.required<readonly Vehicle[]>();
  readonly user = input.required<UserData>();
  /** Whether the user belongs to a fleet. A company that pays for the fleet may require the mileage. */
  readonly isFleet = input(false);

  /** Whether the company that pays requires the mileage. Null until it is known. */
  private readonly isWantedByPayer = signal<boolean | null>(null);
  private readonly isRuleKnown = computed(() => !this.isFleet() || this.isWantedByPayer() !== null);
  protected readonly isMileageRequired = computed(
    () =>
      isWantedByOrganization(this.user().orgConfig?.['vehicle.mileage.optional']) ||
      (this.isFleet() && !!this.isWantedByPayer()),
  );

  /** The host keeps the entries for when the user comes back, or when vehicles could not be saved. */
  readonly entries = model.required<MileageEntries>();
  /**
   * Whether the user can confirm. A user who has entered every mileage doesn't have to wait until it is known whether
   * it is required.
   */
  readonly isValid = computed(() =>
    this.vehicles().every(
      (vehicle) => !this.isWrong(vehicle) && (this.isRuleKnown() || !!this.entryOf(vehicle)),
    ),
  );

  protected readonly isWide = isWideWindow(SCREEN_WIDTH.MAX_MOBILE_WIDTH);
  protected readonly rowHeight = computed(() => (this.isWide() ? ROW_HEIGHT.wide : ROW_HEIGHT.narrow));
  protected readonly scrolled = signal(0);
  protected readonly first = computed(() =>
    Math.max(0, Math.floor(this.scrolled() / this.rowHeight()) - ROWS_TO_SPARE),
  );
  protected readonly drawn = computed(() => this.vehicles().slice(this.first(), this.first() + DRAWN_ROWS));
  protected readonly mileageText = mileageText;
  protected readonly icons = { warning: faTriangleExclamation };

  constructor() {
    void this.loadPayerRule();
  }

  /** Returns the changes to save. Vehicles without an entry keep their mileage. */
  updates(): readonly VehicleUpdate[] {
    return this.vehicles().map((vehicle) => {
      const entry = this.entryOf(vehicle);
      return { vehicle, change: entry ? { mileage: Number(entry) } : {} };
    });
  }

  protected entryOf({ id = 0 }: Vehicle): string {
    return this.entries().get(id) ?? '';
  }

  protected enter({ id = 0 }: Vehicle, entry: string): void {
    this.entries.update((entries) => new Map(entries).set(id, entry));
  }

  protected isWrong(vehicle: Vehicle): boolean {
    const entry = this.entryOf(vehicle);
    return entry ? !/^[1-9]\d*$/.test(entry) : this.isMileageRequired();
  }

  protected isReduced(vehicle: Vehicle): boolean {
    const entry = this.entryOf(vehicle);
    return entry !== '' && Number(entry) < (mileageOf(vehicle) ?? 0);
  }

  private async loadPayerRule(): Promise<void> {
    this.isWantedByPayer.set(await this.mileageRule.isWantedByPayer('update-mileage'));
  }
}

/** The setting is a JSON value. If it is missing or invalid, the mileage is optional. */
function isWantedByOrganization(isOptional = ''): boolean {
  try {
    return !JSON.parse(isOptional);
  } catch {
    return false;
  }
}
