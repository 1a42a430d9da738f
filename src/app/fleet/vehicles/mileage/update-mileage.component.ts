import { CdkFixedSizeVirtualScroll, CdkVirtualForOf, CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { Component, computed, inject, input, model, signal } from '@angular/core';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons';
import { SCREEN_WIDTH } from '../../../core/constants/display';
import type { UserData } from '../../../core/records/user-data';
import type { Vehicle } from '../../../core/records/vehicle';
import { DigitsOnlyDirective } from '../../../shared/forms/digits-only.directive';
import { VehicleDisplayPipe } from '../../../shared/pipes/vehicle-display.pipe';
import { VehicleYearMakeModelDisplayPipe } from '../../../shared/pipes/vehicle-year-make-model-display.pipe';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { MileageRuleService } from '../../../shared/vehicle/mileage-rule.service';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { isWideWindow } from '../../list/wide-window';
import { mileageOf, mileageText } from '../../../shared/vehicle/vehicle-mileage';
import type { VehicleUpdate } from '../vehicle-changes.service';

/** In pixels. */
const ROW_HEIGHT = { wide: 56, narrow: 96 };

/** What was entered, by the vehicle's id. A form with thousands of fields would keep people waiting. */
export type MileageEntries = ReadonlyMap<number, string>;

/** Takes the present mileage of vehicles that are to get services. Its host has the buttons, and saves. */
@Component({
  selector: 'app-update-mileage',
  imports: [
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    DigitsOnlyDirective,
    IconComponent,
    VehicleDisplayPipe,
    VehicleYearMakeModelDisplayPipe,
    VidadiSpinnerComponent,
  ],
  templateUrl: './update-mileage.component.html',
  styleUrl: './update-mileage.component.scss',
})
export class UpdateMileageComponent {
  private readonly mileageRule = inject(MileageRuleService);

  readonly vehicles = input.required<readonly Vehicle[]>();
  readonly user = input.required<UserData>();
  /** Fleets may be paid for by a company that wants to know the mileage. */
  readonly isFleet = input(false);

  protected readonly isBusy = signal(true);
  private readonly isWantedByPayer = signal(false);
  protected readonly isMileageRequired = computed(
    () =>
      isWantedByOrganization(this.user().orgConfig?.['vehicle.mileage.optional']) ||
      (this.isFleet() && this.isWantedByPayer()),
  );

  /** Its host keeps them for whoever went back, or whose vehicles could not be saved. */
  readonly entries = model.required<MileageEntries>();
  readonly isValid = computed(
    () => !this.isBusy() && this.vehicles().every((vehicle) => !this.isWrong(vehicle)),
  );

  private readonly isWide = isWideWindow(SCREEN_WIDTH.MAX_MOBILE_WIDTH);
  protected readonly rowHeight = computed(() => (this.isWide() ? ROW_HEIGHT.wide : ROW_HEIGHT.narrow));
  protected readonly mileageText = mileageText;
  protected readonly icons = { warning: faTriangleExclamation };

  constructor() {
    void this.loadPayerRule();
  }

  /** Without an entry a vehicle keeps the mileage that it has. */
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
    this.isBusy.set(false);
  }
}

/** The setting is a value as JSON. A missing or broken one wants nothing. */
function isWantedByOrganization(isOptional = ''): boolean {
  try {
    return !JSON.parse(isOptional);
  } catch {
    return false;
  }
}
