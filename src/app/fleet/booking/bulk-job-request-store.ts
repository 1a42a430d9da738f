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

/** The service that a vehicle would get. Without one, the vehicle can't have it. */
interface Offer {
  readonly vehicle: Vehicle;
  readonly service?: ChosenService;
}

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

  choose(vehicle: Vehicle, service: ChosenService): void {
    this.change([{ vehicle, service }], withChosen);
  }

  toggle(vehicle: Vehicle, service: ChosenService): void {
    this.change([{ vehicle, service }], withToggled);
  }

  /** Adds or removes a service for many vehicles at once. `source` is the vehicle from which it is copied. */
  toggleEach(offers: readonly Offer[], source: Vehicle): void {
    this.change(offers, withToggled, source);
  }

  remove({ id }: Vehicle): void {
    this.list.update((entries) => entries.filter(({ vehicle }) => vehicle.id !== id));
  }

  /** Asks for the quotes. Vehicles without a service are taken off the list. */
  async submit(): Promise<Outcome<readonly BulkResult[]>> {
    const entries = this.list()
      .map((entry) => ({ ...entry, services: checkedServices(entry) }))
      .filter(({ services }) => services.length > 0);
    this.list.set(entries);
    const requests = entries.map((entry) => requestFor(entry, this.request.userId));
    return this.withoutTaken(await this.sender.sendTogether(requests, this.id, COMPONENT));
  }

  /** The result of quotes that were asked for before a reload, or null if there were none. */
  findSent(): Promise<Outcome<readonly BulkResult[]>> | null {
    return this.sender.findTogether(this.id)?.then((outcome) => this.withoutTaken(outcome)) ?? null;
  }

  /** Takes vehicles off the list whose requests were accepted. */
  private withoutTaken(outcome: Outcome<readonly BulkResult[]>): Outcome<readonly BulkResult[]> {
    const results = outcome.is === 'done' ? outcome.answer : [];
    const taken = results.filter(({ responseCode }) => responseCode === RESPONSE_CODE.SUCCESS);
    const takenIds = new Set(taken.map(({ vehicleId }) => vehicleId));
    this.list.update((all) => all.filter(({ vehicle }) => !takenIds.has(vehicle.id)));
    return outcome;
  }

  private change(offers: readonly Offer[], take: typeof withChosen, source?: Vehicle): void {
    const services = new Map(offers.map(({ vehicle, service }) => [vehicle.id, service]));
    const known = source ? this.catalogs.catalogOf(source) : [];
    this.list.update((entries) =>
      entries.map((entry) => {
        const service = services.get(entry.vehicle.id);
        if (!service) return entry;
        const catalog = [...known, ...this.catalogs.catalogOf(entry.vehicle)];
        return { ...entry, services: take(entry.services, service, catalog) };
      }),
    );
  }
}
