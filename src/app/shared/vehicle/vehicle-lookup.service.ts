/*
 * Looks vehicles up and changes their status or owner through the user service, turning each reply
 * into a plain result. A look-up takes one of two requests, depending on whether someone is logged
 * in, and both paths end in the same result shape. Unsuccessful replies pass through one private
 * method that writes the log entry, so callers only have to handle null or false.
 */
import { inject, Service } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { LoggedRequest } from '../../core/tracking/user-event';
import { UserService } from '../../core/user/user.service';

/** Names one vehicle by its VIN, or by its plate and the state that issued it. */
export type VehicleIdentifier =
  { readonly vin: string } | { readonly license: string; readonly state: string };

/** Who owns the vehicle that was found: nobody yet, the user, or a colleague. */
export interface FoundVehicle {
  readonly owner: 'nobody' | 'user' | 'colleague';
  readonly vehicle: Vehicle;
}

const COMPONENT = 'new-vehicle-v2';

/**
 * Finds vehicles, and reactivates deactivated ones. Failures are recorded in the event log. The answer is then null or
 * false.
 */
@Service()
export class VehicleLookupService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly campaignEventsService = inject(CampaignEventsService);
  private readonly eventTrackingService = inject(EventTrackingService);

  async lookUp(identifier: VehicleIdentifier): Promise<FoundVehicle | null> {
    const found = await (this.authService.loggedIn()
      ? this.lookUpForUser(identifier)
      : this.lookUpForVisitor(identifier));
    // Only a vehicle without an owner counts as entered for the campaign. A miss, or a vehicle
    // that the user or a colleague already has, sends no campaign event.
    if (found?.owner === 'nobody') {
      if ('vin' in identifier) this.campaignEventsService.logVinEntered(identifier.vin);
      else this.campaignEventsService.logLicenseEntered(identifier);
    }
    return found;
  }

  async reactivate(vehicle: Vehicle): Promise<boolean> {
    const reply = await replyOf(this.userService.updateVehicleStatus(vehicle, COMPONENT));
    if (isDone(reply)) return true;
    this.trackFailure('update vehicle status', this.userService.updateVehicleStatus, vehicle, reply);
    return false;
  }

  async transfer(vehicleId: number, userId: number): Promise<boolean> {
    // The request takes a list of vehicles, so the single id is wrapped: vehicle 4 for user 9
    // gives `{ userId: 9, vehicleIds: [4] }`.
    const body = { userId, vehicleIds: [vehicleId] };
    const reply = await replyOf(this.userService.transferVehicle(body, COMPONENT));
    if (isDone(reply)) return true;
    this.trackFailure('transfer vehicle', this.userService.transferVehicle, body, reply);
    return false;
  }

  private async lookUpForVisitor(identifier: VehicleIdentifier): Promise<FoundVehicle | null> {
    const reply = await replyOf(this.userService.lookupVehicle(identifier, COMPONENT));
    // A successful reply without a vehicle is still a miss, so it is logged like a failure.
    if (isDone(reply) && reply.vehicle) return { owner: 'nobody', vehicle: reply.vehicle };
    this.trackNotFound(identifier, reply);
    return null;
  }

  private async lookUpForUser(identifier: VehicleIdentifier): Promise<FoundVehicle | null> {
    const body = { vehicles: [identifier] };
    const reply = await replyOf(this.userService.lookupVehicles(body, COMPONENT));
    // An unsuccessful reply is replaced by an empty object, so all three lists default to empty
    // and the code falls through to the log entry and null.
    const { vehicles = [], existingVehicles = [], existingFleetVehicles = [] } = isDone(reply) ? reply : {};
    // The order of these checks decides the owner, and only the first vehicle of a list is used.
    // With no `vehicles`, one existing vehicle and two fleet vehicles, the result is the existing
    // one, with owner `user`.
    if (vehicles.length > 0) return { owner: 'nobody', vehicle: vehicles[0] };
    if (existingVehicles.length > 0) return { owner: 'user', vehicle: existingVehicles[0] };
    if (existingFleetVehicles.length > 0) return { owner: 'colleague', vehicle: existingFleetVehicles[0] };
    this.trackNotFound(body, reply);
    return null;
  }

  private trackNotFound(body: object, reply: { readonly responseCode?: number }): void {
    this.trackFailure('find vehicle', this.userService.lookupVehicle, body, reply);
  }

  private trackFailure(
    what: string,
    request: LoggedRequest,
    body: object,
    { responseCode }: { readonly responseCode?: number },
  ): void {
    // Completes the label from the caller's words: "find vehicle" becomes "error - can't find
    // vehicle".
    const label = `error - can't ${what}`;
    this.eventTrackingService.trackErrorEvent(COMPONENT, label, request, body, responseCode);
  }
}
