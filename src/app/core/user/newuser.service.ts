import { inject, Service } from '@angular/core';
import type { Location } from '../records/location';
import type { Vehicle } from '../records/vehicle';
import { DeviceStorage } from '../utilities/device-storage';

/** Whom a visitor said to be on a promotion page. */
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

/** What is known of a visitor without an account, so that a later visit on the same device finds it again. */
@Service()
export class NewuserService {
  private readonly deviceStorage = inject(DeviceStorage);

  jobRequest?: object;
  preselectedServices: readonly object[] = [];
  selectedServices: readonly object[] = [];
  optimized = false;
  rightNow = false;

  getProspectId(): number | null {
    return this.deviceStorage.getRecord('prospectId');
  }

  setProspectId(prospectId: number | null): void {
    this.deviceStorage.setRecord('prospectId', prospectId);
  }

  getProspect(): Prospect | null {
    return this.deviceStorage.getRecord('prospect');
  }

  setProspect(prospect: Prospect): void {
    this.deviceStorage.setRecord('prospect', prospect);
  }

  getVehicleId(): number | null {
    return this.deviceStorage.getRecord('vehicleId');
  }

  setVehicleId(vehicleId: number | null): void {
    this.deviceStorage.setRecord('vehicleId', vehicleId);
  }

  getVehicle(): Vehicle | null {
    return this.deviceStorage.getRecord('vehicle');
  }

  setVehicle(vehicle: Vehicle): void {
    this.deviceStorage.setRecord('vehicle', vehicle);
  }

  getServices(): object | null {
    return this.deviceStorage.getRecord('services');
  }

  setServices(services: object): void {
    this.deviceStorage.setRecord('services', services);
  }

  getScheduledTime(): string | null {
    return this.deviceStorage.getRecord('scheduledTime');
  }

  setScheduledTime(time: string | null): void {
    this.deviceStorage.setRecord('scheduledTime', time);
  }

  getBookingHours(): number | null {
    return this.deviceStorage.getRecord('bookingHours');
  }

  setBookingHours(hours: number | null): void {
    this.deviceStorage.setRecord('bookingHours', hours);
  }

  getLocationId(): number | null {
    return this.deviceStorage.getRecord('locationId');
  }

  setLocationId(locationId: number | null): void {
    this.deviceStorage.setRecord('locationId', locationId);
  }

  getLocation(): Location | null {
    return this.deviceStorage.getRecord('location');
  }

  setLocation(location: Location): void {
    this.deviceStorage.setRecord('location', location);
  }

  getPromoCodes(): readonly string[] | null {
    return this.deviceStorage.getRecord('promoCodes', []);
  }

  setPromoCodes(promoCodes: readonly string[]): void {
    this.deviceStorage.setRecord('promoCodes', promoCodes);
  }

  /** The codes that the backend counts for this device, until somebody signs in on it. */
  getDeviceCodes(): readonly string[] {
    return this.deviceStorage.getRecord<readonly string[]>('deviceCodes') ?? [];
  }

  keepDeviceCode(promoCode: string): void {
    this.dropDeviceCode(promoCode);
    this.deviceStorage.setRecord('deviceCodes', [...this.getDeviceCodes(), promoCode]);
  }

  dropDeviceCode(promoCode: string): void {
    const others = this.getDeviceCodes().filter((other) => other !== promoCode);
    this.deviceStorage.setRecord('deviceCodes', others);
  }

  getSharedLocation(): boolean | null {
    return this.deviceStorage.getRecord('sharedLocation', false);
  }

  setSharedLocation(sharedLocation: boolean): void {
    this.deviceStorage.setRecord('sharedLocation', sharedLocation);
  }

  getQuote(): object | null {
    return this.deviceStorage.getRecord('quote');
  }

  setQuote(quote: object): void {
    this.deviceStorage.setRecord('quote', quote);
  }

  /** Forgets the booking and the prospect. The promo codes and the kind of location stay. */
  resetAll(): void {
    this.setProspectId(null);
    this.deviceStorage.removeLocal('prospect');
    this.setVehicleId(null);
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
