import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, maxLength, required } from '@angular/forms/signals';
import { MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { ORGANIZATION_TYPES } from '../../core/constants/users';
import { marksOf } from '../../core/records/same-car';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { PlaceFieldsComponent, placeRules } from '../forms/place-fields.component';
import { showErrors } from '../forms/show-errors';
import { DrivetrainPipe } from '../pipes/drivetrain.pipe';
import { TransmissionPipe } from '../pipes/transmission.pipe';
import { VehicleDisplayPipe } from '../pipes/vehicle-display.pipe';
import { EmployeeFieldComponent } from './employee-field.component';
import { MileageFieldComponent } from './mileage-field.component';
import { MileageRuleService } from './mileage-rule.service';

/**
 * The form for the details of a new vehicle: its mileage and, in a fleet, its place, its employee and its name. Its
 * host has the button.
 */
@Component({
  selector: 'app-vehicle-details-form',
  imports: [
    DrivetrainPipe,
    EmployeeFieldComponent,
    FormField,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
    MileageFieldComponent,
    PlaceFieldsComponent,
    TransmissionPipe,
    VehicleDisplayPipe,
  ],
  templateUrl: './vehicle-details-form.component.html',
  styles: `
    .card {
      background: var(--mat-sys-surface-container-low);
    }

    .quiet {
      display: block;
    }
  `,
})
export class VehicleDetailsFormComponent {
  private readonly mileageRule = inject(MileageRuleService);
  private readonly userAtStart = inject(UserService).getCurrentUserData();
  private readonly role = inject(RoleService).role;

  readonly vehicle = input.required<Vehicle>();
  /** The people who can get the vehicle. If there are none, it belongs to the user. */
  readonly employees = input.required<readonly UserData[]>();
  /** The user has pressed Enter. */
  readonly submitted = output();

  protected readonly isInFleet =
    !!this.userAtStart.fleet || this.userAtStart.orgType === ORGANIZATION_TYPES.FLEET;
  protected readonly isMileageRequired = signal(false);
  protected readonly regions = computed(() =>
    this.isInFleet ? (this.role()?.organizationDetails?.regions ?? []) : [],
  );
  private readonly isPlaceRequired = computed(
    () => (this.userAtStart.organizationId ?? 0) > 0 && this.regions().length > 0,
  );

  /** Stays the same while the user corrects the description of a car. */
  private readonly car = computed(() => {
    const { year, make, model } = this.vehicle();
    return marksOf(this.vehicle())[0] ?? `${year} ${make} ${model}`;
  });
  private readonly knownMileage = computed(() => String(this.vehicle().mileage || ''));
  protected readonly details = form(
    // Another car begins with empty fields.
    linkedSignal({
      source: () => ({ car: this.car(), mileage: this.knownMileage() }),
      computation: ({ mileage }) => ({
        region: null as number | null,
        hub: null as number | null,
        employee: null as number | null,
        mileage,
        label: '',
      }),
    }),
    (path) => {
      placeRules(path, this.isPlaceRequired);
      required(path.employee, { when: () => this.employees().length > 0 });
      required(path.mileage, { when: this.isMileageRequired });
      maxLength(path.mileage, 9);
    },
  );

  readonly mileage = computed(() => Number(this.details.mileage().value()));

  private readonly ruleIsKnown = this.userAtStart.fleet ? this.loadMileageRule() : null;

  /**
   * Adds its details to this vehicle, which may be newer than the one on the page. If a detail is missing, the fields show
   * errors, and it returns null.
   */
  async complete(described: Vehicle): Promise<Vehicle | null> {
    // If the mileage is missing, it has to be known first whether it is required.
    if (!this.mileage()) await this.ruleIsKnown;
    if (this.details().invalid()) {
      showErrors(this.details);
      return null;
    }
    const { region, hub, employee, mileage, label } = this.details().value();
    const organizationId = this.role()?.organizationDetails?.organization?.id ?? 0;
    return {
      ...described,
      mileage: Number(mileage),
      userId: employee ?? this.userAtStart.id,
      ...(this.isInFleet && { label: label.trim() }),
      ...(this.role() && { organizationId, regionId: region ?? 0, hubId: hub ?? 0 }),
    };
  }

  private async loadMileageRule(): Promise<void> {
    this.isMileageRequired.set(await this.mileageRule.isWantedByPayer('new-vehicle-v2'));
  }
}
