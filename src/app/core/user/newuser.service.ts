import { inject, Service } from '@angular/core';
import type { Location } from '../records/location';
import type { Vehicle } from '../records/vehicle';
import { UtilitiesService } from '../utilities/utilities.service';

/** Whom a visitor said to be on a promotion page. */
export interface Prospect {
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
  readonly zip?: string;
  /** The visitor came through the promotion pages. */
  readonly fromPromo?: boolean;
}

/** What is known of a visitor without an account, so that a later visit on the same device finds it again. */
@Service()
export class NewuserService {
  private readonly utilitiesService = inject(UtilitiesService);

  jobRequest?: object;
  preselectedServices: readonly object[] = [];
  selectedServices: readonly object[] = [];
  optimized = false;
  rightNow = false;

  getProspectId(): number | null {
    return this.read('prospectId', null);
  }

  setProspectId(prospectId: number | null): void {
    this.write('prospectId', prospectId);
  }

  getProspect(): Prospect | null {
    return this.read('prospect', null);
  }

  setProspect(prospect: Prospect): void {
    this.write('prospect', prospect);
  }

  getVehicleId(): number | null {
    return this.read('vehicleId', null);
  }

  setVehicleId(vehicleId: number | null): void {
    this.write('vehicleId', vehicleId);
  }

  getVehicle(): Vehicle | null {
    return this.read('vehicle', null);
  }

  setVehicle(vehicle: Vehicle): void {
    this.write('vehicle', vehicle);
  }

  getServices(): object | null {
    return this.read('services', null);
  }

  setServices(services: object): void {
    this.write('services', services);
  }

  getScheduledTime(): string | null {
    return this.read('scheduledTime', null);
  }

  setScheduledTime(time: string | null): void {
    this.write('scheduledTime', time);
  }

  getBookingHours(): number | null {
    return this.read('bookingHours', null);
  }

  setBookingHours(hours: number | null): void {
    this.write('bookingHours', hours);
  }

  getLocationId(): number | null {
    return this.read('locationId', null);
  }

  setLocationId(locationId: number | null): void {
    this.write('locationId', locationId);
  }

  getLocation(): Location | null {
    return this.read('location', null);
  }

  setLocation(location: Location): void {
    this.write('location', location);
  }

  getPromoCodes(): readonly string[] | null {
    return this.read('promoCodes', []);
  }

  setPromoCodes(promoCodes: readonly string[]): void {
    this.write('promoCodes', promoCodes);
  }

  getSharedLocation(): boolean | null {
    return this.read('sharedLocation', false);
  }

  setSharedLocation(sharedLocation: boolean): void {
    this.write('sharedLocation', sharedLocation);
  }

  getQuote(): object | null {
    return this.read('quote', null);
  }

  setQuote(quote: object): void {
    this.write('quote', quote);
  }

  /** Forgets the booking and the prospect. The promo codes and the kind of location stay. */
  resetAll(): void {
    this.setProspectId(null);
    this.utilitiesService.removeLocal('prospect');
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

  private read<T>(key: string, unreadable: T): T | null {
    try {
      return JSON.parse(this.utilitiesService.getLocal(key) ?? 'null') as T | null;
    } catch {
      return unreadable;
    }
  }

  private write(key: string, value: unknown): void {
    this.utilitiesService.setLocal(key, JSON.stringify(value));
  }
}
