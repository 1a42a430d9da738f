import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { applyEach, form, FormField, maxLength, validate } from '@angular/forms/signals';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons';
import type { UserData } from '../../../core/records/user-data';
import type { Vehicle } from '../../../core/records/vehicle';
import { DigitsOnlyDirective } from '../../../shared/forms/digits-only.directive';
import { VehicleDisplayPipe } from '../../../shared/pipes/vehicle-display.pipe';
import { VehicleYearMakeModelDisplayPipe } from '../../../shared/pipes/vehicle-year-make-model-display.pipe';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { MileageRuleService } from '../../../shared/vehicle/mileage-rule.service';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { MatTableResponsiveDirective } from '../../../shared/widgets/mat-table-responsive.directive';

/** Takes the present mileage of vehicles that are to get services. Its host has the buttons, and saves. */
@Component({
  selector: 'app-update-mileage',
  imports: [
    DigitsOnlyDirective,
    IconComponent,
    FormField,
    MatTableResponsiveDirective,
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

  protected readonly mileages = form(
    linkedSignal(() => this.vehicles().map(() => ({ mileage: '' }))),
    (path) => {
      applyEach(path, ({ mileage }) => {
        maxLength(mileage, 9);
        validate(mileage, ({ value }) => {
          const isValid = value() ? /^[1-9]\d*$/.test(value()) : !this.isMileageRequired();
          return isValid ? undefined : { kind: 'mileage' };
        });
      });
    },
  );
  readonly isValid = computed(() => !this.isBusy() && this.mileages().valid());

  protected readonly icons = { warning: faTriangleExclamation };

  constructor() {
    void this.loadPayerRule();
  }

  /** The vehicles with what was entered. Those without an entry keep their mileage. */
  updated(): readonly Vehicle[] {
    const entries = this.mileages().value();
    return this.vehicles().map((vehicle, position) => ({
      ...vehicle,
      mileage: Number(entries[position].mileage) || vehicle.mileage,
    }));
  }

  protected isReduced({ mileage = 0 }: Vehicle, entry: string): boolean {
    return entry !== '' && Number(entry) < mileage;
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
