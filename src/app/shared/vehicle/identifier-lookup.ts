import { booleanAttribute, DestroyRef, Directive, inject, input, model, output, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Vehicle } from '../../core/records/vehicle';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../errors/error-record';
import { isDescribed } from './vehicle-levels';
import { vehicleNotFound } from './vehicle-not-found';
import type { VehicleIdentifier } from './vehicle-lookup.service';

/** The common part of the look-ups by plate and by VIN. They find out what a vehicle is, but not who owns it. */
@Directive()
export abstract class IdentifierLookup {
  protected readonly userService = inject(UserService);
  protected readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);

  readonly showPhoneOnError = input(false);
  /** Replaces the button's usual text. */
  readonly buttonText = input('');
  /** The names of the host and its requests in the event log. If missing, those of the fleets' dialog are used. */
  readonly logNames = input<{ readonly host: string; readonly request: string } | null>(null);
  /** The button is enabled from the beginning. A press on it shows what is missing. */
  readonly alwaysEnabled = input(false, { transform: booleanAttribute });
  /** A vehicle without a model counts as not found. */
  readonly onlyDescribed = input(false, { transform: booleanAttribute });
  readonly busy = model(false);
  readonly found = output<Vehicle>();

  protected readonly error = signal<ErrorRecord | null>(null);

  protected async lookUp(by: 'license' | 'vin', identifier: VehicleIdentifier, component: string) {
    this.error.set(null);
    this.busy.set(true);
    const { host, request } = this.logNames() ?? { host: component, request: `${by}-lookup` };
    const reply = await replyOf(this.userService.lookupVehicle(identifier, request));
    if (this.destroyRef.destroyed) return;
    this.busy.set(false);
    const { responseCode, vehicle } = reply;
    const isFound = responseCode === RESPONSE_CODE.SUCCESS && !!vehicle;
    // A plate stays as the user has typed it, but a VIN is written as in the backend's record.
    if (isFound && (isDescribed(vehicle) || !this.onlyDescribed()))
      return this.found.emit(by === 'vin' ? { ...identifier, ...vehicle } : { ...vehicle, ...identifier });
    this.error.set(vehicleNotFound);
    this.eventTrackingService.trackErrorEvent(
      host,
      `error - can't find vehicle by ${by}`,
      this.userService.lookupVehicle,
      identifier,
      responseCode,
    );
  }
}
