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

/** What the look-ups by plate and by VIN share. They tell what a vehicle is, and not whose. */
@Directive()
export abstract class IdentifierLookup {
  protected readonly userService = inject(UserService);
  protected readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);

  readonly showPhoneOnError = input(false);
  /** What the button says where a host words it in its own way. */
  readonly buttonText = input('');
  /** How the log names the host and its requests, if not as the fleets' dialog. */
  readonly logNames = input<{ readonly host: string; readonly request: string } | null>(null);
  /** The button can be pressed at once, and the fields say what is missing. */
  readonly alwaysEnabled = input(false, { transform: booleanAttribute });
  /** A vehicle without its model is no use to the host: it counts as not found. */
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
    // A plate counts as it was typed, a VIN as the backend writes it.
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
