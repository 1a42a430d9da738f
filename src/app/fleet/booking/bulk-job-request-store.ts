import { computed, inject, Injectable, signal } from '@angular/core';
import { BookingSenderService } from '../../book/booking-sender.service';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Vehicle } from '../../core/records/vehicle';
import type { Outcome } from '../../core/requests/outcome';
import type { BulkResult } from '../../core/user/user-requests';
import { BulkJobRequestService } from '../bulk-job-request.service';
import { BulkCatalogService } from './bulk-catalog.service';
import { checkedServices, ChosenService, requestFor, withChosen, withToggled } from './bulk-job-request';

const COMPONENT = 'bulk-job-request-service';

/** The vehicles that get quotes together, each with its services. */
@Injectable()
export class BulkJobRequestStore {
  private readonly catalogs = inject(BulkCatalogService);
  private readonly sender = inject(BookingSenderService);
  private readonly request = inject(BulkJobRequestService).request();
  readonly id = this.request.id;

  private readonly list = signal(this.request.entries);
  readonly entries = this.list.asReadonly();
  readonly hasServices = computed(() => this.list().some((entry) => checkedServices(entry).length > 0));

  /** Chooses a service for a vehicle. `from` is the vehicle whose catalog is shown. */
  choose(vehicle: Vehicle, service: ChosenService, from = vehicle): void {
    this.change(vehicle, (services) => withChosen(services, service, this.offersFor(vehicle, from)));
  }

  toggle(vehicle: Vehicle, service: ChosenService, from = vehicle): void {
    this.change(vehicle, (services) => withToggled(services, service, this.offersFor(vehicle, from)));
  }

  remove({ id }: Vehicle): void {
    this.list.update((entries) => entries.filter(({ vehicle }) => vehicle.id !== id));
  }

  /** Asks for the quotes. Vehicles without a service leave, and so do those that were taken. */
  async submit(): Promise<Outcome<readonly BulkResult[]>> {
    const entries = this.list()
      .map((entry) => ({ ...entry, services: checkedServices(entry) }))
      .filter(({ services }) => services.length > 0);
    this.list.set(entries);
    const requests = entries.map((entry) => requestFor(entry, this.request.userId));
    const outcome = await this.sender.sendTogether(requests, this.id, COMPONENT);
    const results = outcome.is === 'done' ? outcome.answer : [];
    const taken = results.filter(({ responseCode }) => responseCode === RESPONSE_CODE.SUCCESS);
    this.list.update((all) =>
      all.filter(({ vehicle }) => !taken.some(({ vehicleId }) => vehicleId === vehicle.id)),
    );
    return outcome;
  }

  private change(
    { id }: Vehicle,
    change: (services: readonly ChosenService[]) => readonly ChosenService[],
  ): void {
    this.list.update((entries) =>
      entries.map((entry) =>
        entry.vehicle.id === id ? { ...entry, services: change(entry.services) } : entry,
      ),
    );
  }

  private offersFor(vehicle: Vehicle, from: Vehicle) {
    return [...this.catalogs.catalogOf(from), ...this.catalogs.catalogOf(vehicle)];
  }
}
