import { booleanAttribute, Component, computed, inject, input, model, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import { Vehicle, withPlainPlate } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { DriveFieldsComponent } from '../../shared/vehicle/drive-fields.component';
import { LicenseLookupComponent } from '../../shared/vehicle/license-lookup.component';
import { emptyPlate } from '../../shared/vehicle/plate-fields.component';
import { isVin } from '../../shared/vehicle/vin';
import { VinLookupComponent } from '../../shared/vehicle/vin-lookup.component';
import { YearMakeModelSelectorComponent } from '../../shared/vehicle/year-make-model-selector.component';
import { VehicleImportComponent } from './vehicle-import.component';

type View = 'license' | 'makeModelYear' | 'vin';

const COMPONENT = 'vehicle form';

/** Finds one vehicle by its plate or VIN, or takes it by hand. It saves nothing: that is for its host. */
@Component({
  selector: 'app-form-car',
  imports: [
    DriveFieldsComponent,
    LicenseLookupComponent,
    MatButton,
    VehicleImportComponent,
    VinLookupComponent,
    YearMakeModelSelectorComponent,
  ],
  templateUrl: './form-car.component.html',
  styles: `
    .choices {
      display: flex;
      flex-wrap: wrap;
    }

    .choice {
      flex: 1 1 min-content;
    }

    // The longest words.
    .choice:nth-child(2) {
      flex-grow: 3;
    }
  `,
  host: { class: 'stack' },
})
export class FormCarComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  /** A plate or VIN is being looked up. */
  readonly busy = model(false);
  /** For hosts that take one vehicle after the other: each is handed over by a button. */
  readonly showSubmit = input(false, { transform: booleanAttribute });
  /** Fleets may bring many vehicles at once. */
  readonly userData = input<UserData>({});
  /** What was handed over or imported. */
  readonly notifyParent = output<readonly Vehicle[]>();

  protected readonly selectedForm = signal<View>('license');
  /** What was chosen by hand lives on while another view is shown, and loads its lists only when it is. */
  protected readonly isByHandOpen = signal(false);
  /** One for each vehicle: the fields begin anew with it. */
  readonly round = signal(0);

  protected readonly noPlate = emptyPlate({});
  protected readonly plate = signal(this.noPlate);
  protected readonly vin = signal('');
  private readonly entered = computed(() =>
    JSON.stringify([this.plate(), this.vin()]).toUpperCase().replaceAll(' ', ''),
  );
  /** Looked up by what the fields said then, or chosen by hand. */
  private readonly known = signal<{ readonly vehicle: Vehicle; readonly by?: string } | null>(null);
  /** What was looked up counts as long as the fields say the same. */
  protected readonly found = computed(() => {
    const known = this.known();
    return known?.by === this.entered() ? known.vehicle : null;
  });
  /** The vehicle that the fields describe, or null as long as they don't. */
  readonly vehicleData = computed(() => {
    const [known, plate, vin] = [this.known(), this.plate(), this.vin()];
    if (!known || known.by) return this.found();
    return { ...known.vehicle, ...(plate.license && withPlainPlate(plate)), ...(isVin(vin) && { vin }) };
  });
  protected readonly showsImport = signal(false);

  protected readonly views: readonly { value: View; name: string; word: string }[] = [
    { value: 'license', name: 'License Plate', word: 'license' },
    { value: 'makeModelYear', name: 'Make, Model, Year', word: 'make/model' },
    { value: 'vin', name: 'VIN', word: 'vin' },
  ];
  protected readonly logNames = {
    host: COMPONENT,
    request: 'form-car',
    noAnswer: 'error - model lookup failed',
  };

  protected show({ value, word }: { value: View; word: string }): void {
    this.selectedForm.set(value);
    if (value === 'makeModelYear') this.isByHandOpen.set(true);
    const { value: type, label: name } = USER_EVENT_TYPE.SHOW_FORM;
    this.eventTrackingService.trackEvent({
      type,
      name,
      ga: { action: `show ${word} form`, properties: { category: COMPONENT, label: 'click' } },
      internal: { endpoint: '', endpointParams: '' },
    });
  }

  /** The found vehicle takes the place of the former one, with all that was known of it. */
  protected takeFound(vehicle: Vehicle): void {
    this.known.set({ vehicle, by: this.entered() });
    this.isByHandOpen.set(false);
  }

  /** A vehicle chosen by hand has nothing of one that was looked up. A plate that wasn't found may be its own. */
  protected takeChosen(vehicle: Vehicle | null): void {
    if (this.found()) this.emptyFields();
    this.known.set(vehicle && { vehicle });
  }

  /** Begins anew. */
  clear(): void {
    this.emptyFields();
    this.known.set(null);
    this.round.update((round) => round + 1);
  }

  protected addVehicle(): void {
    const vehicle = this.vehicleData();
    if (!vehicle) return;
    this.notifyParent.emit([vehicle]);
    this.clear();
    this.selectedForm.set('license');
    this.isByHandOpen.set(false);
  }

  private emptyFields(): void {
    this.plate.set(this.noPlate);
    this.vin.set('');
  }
}
