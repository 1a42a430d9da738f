import { InjectionToken, Type } from '@angular/core';
import type { UserData } from '../../core/records/user-data';
import type { BookingStep } from './booking-step';
import type { StepName } from './step-names';

export type StepLoader = () => Promise<Type<BookingStep>>;

interface StepLoaders {
  readonly load: StepLoader;
  /** The variant for signed-in customers who have entries in `list` to choose from. */
  readonly saved?: {
    readonly list: keyof UserData;
    readonly load: StepLoader;
    /** The list comes apart from the rest of the record. Before that, the step shows this variant, too. */
    readonly comesLater?: boolean;
  };
}

/** The components of the steps. A page can provide its own for some of them. */
export const STEP_LOADERS = new InjectionToken<Readonly<Record<StepName, StepLoaders>>>('step loaders', {
  factory: () => stepLoaders,
});

/** Loads the code of each step shortly before it is needed. */
export const stepLoaders: Readonly<Record<StepName, StepLoaders>> = {
  zip: { load: () => import('./zip/zip.component').then((file) => file.ZipComponent) },
  vehicle: {
    load: () => import('./vehicle/new-vehicle-step.component').then((file) => file.NewVehicleStepComponent),
    saved: {
      list: 'vehicles',
      load: () =>
        import('./vehicle/vehicle-selector.component').then((file) => file.VehicleSelectorComponent),
    },
  },
  services: {
    load: () =>
      import('./services/service-picker/service-picker.component').then(
        (file) => file.ServicePickerComponent,
      ),
  },
  add_ons: {
    load: () => import('./add-ons/add-ons.component').then((file) => file.AddOnsComponent),
  },
  location: {
    load: () =>
      import('./location/new-location-step.component').then((file) => file.NewLocationStepComponent),
    saved: {
      list: 'locations',
      load: () =>
        import('./location/saved-location-step.component').then((file) => file.SavedLocationStepComponent),
    },
  },
  schedule: {
    load: () => import('./schedule/scheduler.component').then((file) => file.SchedulerComponent),
  },
  payment: {
    load: () => import('./payment/new-payment-step.component').then((file) => file.NewPaymentStepComponent),
    saved: {
      list: 'paymentMethods',
      comesLater: true,
      load: () =>
        import('./payment/saved-payment-step.component').then((file) => file.SavedPaymentStepComponent),
    },
  },
  create_account: {
    load: () =>
      import('./create-account/create-account.component').then((file) => file.CreateAccountComponent),
  },
  confirm: { load: () => import('./confirm/summary.component').then((file) => file.SummaryComponent) },
  approval: {
    load: () => import('./confirm/fleet-approval.component').then((file) => file.FleetApprovalComponent),
  },
};
