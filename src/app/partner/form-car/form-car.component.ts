import { booleanAttribute, Component, computed, inject, input, model, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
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

/** Finds a vehicle by its plate or VIN, or lets the visitor describe it by hand. The host has to save it. */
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

    // The option with the longest text.
    .choice:nth-child(2) {
      flex-grow: 3;
    }
  `,
  host: { class: 'stack' },
})
export class FormCarComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  /** True while a plate or VIN is being looked up. */
  readonly busy = model(false);
  /** Shows a button that hands over the vehicle and clears the form, for hosts that need several vehicles. */
  readonly showSubmit = input(false, { transform: booleanAttribute });
  /** Fleets can import many vehicles at once. */
  readonly userData = input<UserData>({});
  /** The vehicles that were handed over or imported. */
  readonly notifyParent = output<readonly Vehicle[]>();

  protected readonly selectedForm = signal<View>('license');
  /**
   * Once opened, the fields for a description stay while another view is shown. Before that, their lists are not
   * loaded.
   */
  protected readonly isByHandOpen = signal(false);
  /** Counts the vehicles, so that the fields are empty for each new one. */
  readonly round = signal(0);

  protected readonly noPlate = emptyPlate({});
  protected readonly plate = signal(this.noPlate);
  protected readonly vin = signal('');
  private readonly entered = computed(() =>
    JSON.stringify([this.plate(), this.vin()]).toUpperCase().replaceAll(' ', ''),
  );
  /** The vehicle, and the field values by which it was looked up. Without these it was described by hand. */
  private readonly known = signal<{ readonly vehicle: Vehicle; readonly by?: string } | null>(null);
  /** The vehicle that was looked up, as long as the fields have not changed since. */
  protected readonly found = computed(() => {
    const known = this.known();
    return known?.by === this.entered() ? known.vehicle : null;
  });
  /** The vehicle that the fields describe, or null if they don't describe one. */
  readonly vehicleData = computed(() => {
    const [known, plate, vin] = [this.known(), this.plate(), this.vin()];
    if (!known || known.by) return this.found();
    return { ...known.vehicle, ...(plate.license && plate), ...(isVin(vin) && { vin }) };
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

  /** Shows a vehicle that was looked up. It replaces the former one completely. */
  protected showFound(vehicle: Vehicle): void {
    this.known.set({ vehicle, by: this.entered() });
    this.isByHandOpen.set(false);
  }

  /**
   * Shows a vehicle that was chosen by hand. It gets no details of one that was looked up, but keeps a plate that
   * wasn't found, which may be its own.
   */
  protected showChosen(vehicle: Vehicle | null): void {
    if (this.found()) this.emptyFields();
    this.known.set(vehicle && { vehicle });
  }

  /** Clears the form. */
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
