import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { DriveFieldsComponent } from '../../shared/vehicle/drive-fields.component';
import { LicenseLookupComponent } from '../../shared/vehicle/license-lookup.component';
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

  /** The vehicle as it is known by now, or null. */
  readonly vehicleData = model<Vehicle | null>(null);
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
  private readonly chosenByHand = signal<Vehicle | null>(null);
  protected readonly isLookedUp = computed(() => this.vehicleData() !== this.chosenByHand());
  /** What the fields by hand begin with. They begin anew once the vehicle is another than they describe. */
  protected readonly blank = linkedSignal<boolean, Vehicle>({
    source: this.isLookedUp,
    computation: (isLookedUp, former) => (isLookedUp || !former ? {} : former.value),
  });
  protected readonly showsImport = signal(false);
  /** The vehicle that was handed over last. The fields begin anew after each. */
  protected readonly added = signal<Vehicle | null>(null);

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
    this.vehicleData.set(vehicle);
  }

  /** A vehicle chosen by hand has nothing of one that was looked up. */
  protected takeChosen(vehicle: Vehicle | null): void {
    this.chosenByHand.set(vehicle);
    this.vehicleData.set(vehicle);
  }

  protected addVehicle(): void {
    const vehicle = this.vehicleData();
    if (!vehicle) return;
    this.notifyParent.emit([vehicle]);
    this.added.set(vehicle);
    this.vehicleData.set(null);
    this.selectedForm.set('license');
    this.isByHandOpen.set(false);
  }
}
