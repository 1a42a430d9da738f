import { computed, inject, Injectable, signal } from '@angular/core';
import { SentBookings } from '../../book/for-fleets';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Vehicle } from '../../core/records/vehicle';
import type { Outcome } from '../../core/requests/outcome';
import type { BulkResult } from '../../core/user/user-requests';
import { BulkJobRequestService } from '../bulk-job-request.service';
import { BulkCatalogService } from './bulk-catalog.service';
import { checkedServices, ChosenService, requestFor, withChosen, withToggled } from './bulk-job-request';

const COMPONENT = 'bulk-job-request-service';

/** A vehicle, and the service that it would get. The service is missing if this vehicle can't have it. */
interface Offer {
  readonly vehicle: Vehicle;
  readonly service?: ChosenService;
}

/** Holds the vehicles of a bulk quote, changes their services, and asks for the quotes. */
@Injectable()
export class BulkJobRequestStore {
  private readonly catalogs = inject(BulkCatalogService);
  private readonly sentBookings = inject(SentBookings);
  private readonly handover = inject(BulkJobRequestService);
  private readonly request = this.handover.request();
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

  /** Asks for the quotes. Vehicles without a service are removed from the list. */
  async submit(): Promise<Outcome<readonly BulkResult[]>> {
    const entries = this.list()
      .map((entry) => ({ ...entry, services: checkedServices(entry) }))
      .filter(({ services }) => services.length > 0);
    this.list.set(entries);
    const requests = entries.map((entry) => requestFor(entry, this.request.userId));
    const outcome = this.sentBookings.sendTogether(requests, this.id, COMPONENT);
    this.handover.noteSending(this.id, outcome);
    return this.removeAccepted(await outcome);
  }

  /**
   * Returns what becomes of quotes that were asked for before a reload, or before their user left the page. Returns null
   * if there were none.
   */
  findSent(): Promise<Outcome<readonly BulkResult[]>> | null {
    const sent = this.handover.outcomeOf(this.id) ?? this.sentBookings.findTogether(this.id);
    return sent?.then((outcome) => this.removeAccepted(outcome)) ?? null;
  }

  /** Removes the vehicles whose requests the backend has accepted. */
  private removeAccepted(outcome: Outcome<readonly BulkResult[]>): Outcome<readonly BulkResult[]> {
    const results = outcome.is === 'done' ? outcome.answer : [];
    const accepted = results.filter(({ responseCode }) => responseCode === RESPONSE_CODE.SUCCESS);
    const acceptedIds = new Set(accepted.map(({ vehicleId }) => vehicleId));
    this.list.update((all) => all.filter(({ vehicle }) => !acceptedIds.has(vehicle.id)));
    return outcome;
  }

  private change(offers: readonly Offer[], changeServices: typeof withChosen, source?: Vehicle): void {
    const services = new Map(offers.map(({ vehicle, service }) => [vehicle.id, service]));
    const known = source ? this.catalogs.catalogOf(source) : [];
    this.list.update((entries) =>
      entries.map((entry) => {
        const service = services.get(entry.vehicle.id);
        if (!service) return entry;
        const catalog = [...known, ...this.catalogs.catalogOf(entry.vehicle)];
        return { ...entry, services: changeServices(entry.services, service, catalog) };
      }),
    );
  }
}
