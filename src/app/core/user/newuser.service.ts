/*
 * Keeps a visitor's booking and contact details on the device, one record per key, all read and
 * written through `UtilitiesService`. The getters ask that service at each call, so no record is
 * cached here. A few plain fields hold the choices of the running page in memory only. Promo codes
 * have two lists: `promoCodes` for those still waiting for the backend's answer, and `deviceCodes`
 * for those it has saved for this device. `resetAll` ends a booking and leaves both lists in
 * place.
 */
import { inject, Service } from '@angular/core';
import type { Location } from '../records/location';
import type { Vehicle } from '../records/vehicle';
import { UtilitiesService } from '../utilities/utilities.service';

/** What a visitor without an account has entered on a promotion page. `NewuserService` stores it on the device. */
export interface Prospect {
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
  readonly zip?: string;
  /** The promo code that they signed up with. */
  readonly promo?: string;
  /** The visitor came through the promotion pages. */
  readonly fromPromo?: boolean;
}

/** Stores on the device what is known about a visitor without an account. */
@Service()
export class NewuserService {
  private readonly utilitiesService = inject(UtilitiesService);

  /**
   * These five fields are not stored, so a page reload brings back their defaults. `resetAll`
   * resets the last three.
   */
  jobRequest?: object;
  preselectedServices: readonly object[] = [];
  selectedServices: readonly object[] = [];
  optimized = false;
  rightNow = false;

  getProspectId(): number | null {
    return this.utilitiesService.getRecord('prospectId');
  }

  setProspectId(prospectId: number | null): void {
    this.utilitiesService.setRecord('prospectId', prospectId);
  }

  getProspect(): Prospect | null {
    return this.utilitiesService.getRecord('prospect');
  }

  setProspect(prospect: Prospect): void {
    this.utilitiesService.setRecord('prospect', prospect);
  }

  getVehicleId(): number | null {
    return this.utilitiesService.getRecord('vehicleId');
  }

  setVehicleId(vehicleId: number | null): void {
    this.utilitiesService.setRecord('vehicleId', vehicleId);
  }

  getVehicle(): Vehicle | null {
    return this.utilitiesService.getRecord('vehicle');
  }

  setVehicle(vehicle: Vehicle): void {
    this.utilitiesService.setRecord('vehicle', vehicle);
  }

  getServices(): object | null {
    return this.utilitiesService.getRecord('services');
  }

  setServices(services: object): void {
    this.utilitiesService.setRecord('services', services);
  }

  getScheduledTime(): string | null {
    return this.utilitiesService.getRecord('scheduledTime');
  }

  setScheduledTime(time: string | null): void {
    this.utilitiesService.setRecord('scheduledTime', time);
  }

  getBookingHours(): number | null {
    return this.utilitiesService.getRecord('bookingHours');
  }

  setBookingHours(hours: number | null): void {
    this.utilitiesService.setRecord('bookingHours', hours);
  }

  getLocationId(): number | null {
    return this.utilitiesService.getRecord('locationId');
  }

  setLocationId(locationId: number | null): void {
    this.utilitiesService.setRecord('locationId', locationId);
  }

  getLocation(): Location | null {
    return this.utilitiesService.getRecord('location');
  }

  setLocation(location: Location): void {
    this.utilitiesService.setRecord('location', location);
  }

  getPromoCodes(): readonly string[] | null {
    // The return type allows null in spite of the default, so `PromoCodes` falls back to an empty
    // list again.
    return this.utilitiesService.getRecord('promoCodes', []);
  }

  /**
   * Replaces the whole list. `PromoCodes.store` passes a single code, so a newer code from a link
   * displaces one that is still waiting.
   */
  setPromoCodes(promoCodes: readonly string[]): void {
    this.utilitiesService.setRecord('promoCodes', promoCodes);
  }

  /** The promo codes that the backend has saved for this device. They stay stored until somebody signs in. */
  getDeviceCodes(): readonly string[] {
    // Falls back to an empty list, so that callers can spread and filter it without a check.
    return this.utilitiesService.getRecord<readonly string[]>('deviceCodes') ?? [];
  }

  addDeviceCode(promoCode: string): void {
    // Removing the code first keeps the list free of duplicates and moves a repeated code to the
    // end: adding A to [A, B] gives [B, A].
    this.removeDeviceCode(promoCode);
    this.utilitiesService.setRecord('deviceCodes', [...this.getDeviceCodes(), promoCode]);
  }

  removeDeviceCode(promoCode: string): void {
    // A code that is not in the list changes nothing; the same codes are written back.
    const others = this.getDeviceCodes().filter((other) => other !== promoCode);
    this.utilitiesService.setRecord('deviceCodes', others);
  }

  getSharedLocation(): boolean | null {
    return this.utilitiesService.getRecord('sharedLocation', false);
  }

  setSharedLocation(sharedLocation: boolean): void {
    this.utilitiesService.setRecord('sharedLocation', sharedLocation);
  }

  getQuote(): object | null {
    return this.utilitiesService.getRecord('quote');
  }

  setQuote(quote: object): void {
    this.utilitiesService.setRecord('quote', quote);
  }

  /** Removes the booking and the visitor's contact details, but not the promo codes and the kind of location. */
  resetAll(): void {
    this.setProspectId(null);
    // `setProspect` takes no null, so the record is removed by its key, which must stay the same
    // as in `getProspect`.
    this.utilitiesService.removeLocal('prospect');
    this.setVehicleId(null);
    // The setter takes no null, so an empty object stands for "no vehicle". The same goes for the
    // services, the location and the quote below.
    this.setVehicle({});
    this.setServices({});
    this.setScheduledTime(null);
    this.setBookingHours(null);
    this.setLocationId(null);
    this.setLocation({});
    this.setQuote({});
    this.selectedServices = [];
    this.optimized = false;
    this.rightNow = false;
  }
}
