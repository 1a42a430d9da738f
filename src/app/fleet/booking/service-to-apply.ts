import { computed, inject, Injectable, signal } from '@angular/core';
import type { CatalogEntry } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import { inBatches } from '../../core/utilities/in-batches';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { BulkCatalogService } from './bulk-catalog.service';
import { BulkJobRequestEntry, checkedServices, ChosenService } from './bulk-job-request';
import { BulkJobRequestStore } from './bulk-job-request-store';

/** Another vehicle, and the service that it would get. The service is missing if that vehicle can't have it. */
export interface ApplicationSlot {
  readonly vehicle: Vehicle;
  readonly service?: ChosenService;
  readonly isApplied: boolean;
}

/** Copies a service that was chosen for one vehicle to the others. */
@Injectable()
export class ServiceToApply {
  private readonly store = inject(BulkJobRequestStore);
  private readonly catalogs = inject(BulkCatalogService);
  private readonly question = new LatestQuestion();

  readonly service = signal<ChosenService | null>(null);
  readonly isLooking = signal(false);
  private readonly source = signal<Vehicle>({});
  /** The service that each vehicle would get, by the vehicle's id. */
  private readonly offers = signal<ReadonlyMap<number, ChosenService>>(new Map());

  readonly slots = computed<readonly ApplicationSlot[]>(() =>
    this.store
      .entries()
      .filter(({ vehicle }) => vehicle.id !== this.source().id)
      .map((entry) => {
        const service = this.offers().get(entry.vehicle.id ?? 0);
        return { vehicle: entry.vehicle, service, isApplied: !!service && holds(entry, service) };
      }),
  );
  readonly isUnavailable = computed(() => this.slots().some(({ service }) => !service));
  private readonly isAppliedToOffered = computed(() =>
    this.slots().every(({ service, isApplied }) => isApplied || !service),
  );
  readonly isAppliedToAll = computed(() => this.isAppliedToOffered() && !this.isUnavailable());

  /** Finds out which other vehicles can have the service. A second call with the same service stops this. */
  async start(service: ChosenService, source: Vehicle): Promise<void> {
    if (service.serviceCode === this.service()?.serviceCode) return this.stop();
    const isNewest = this.question.ask();
    this.service.set(service);
    this.source.set(source);
    this.offers.set(new Map());
    this.isLooking.set(true);
    const others = this.store.entries().filter(({ vehicle }) => vehicle.id !== source.id);
    const found = await inBatches(others, async ({ vehicle }) => {
      const entry = isNewest() ? await this.catalogs.findEntry(vehicle, service) : undefined;
      return [vehicle.id ?? 0, entry && offerOf(entry, source)] as const;
    });
    if (!isNewest()) return;
    this.offers.set(new Map(found.flatMap(([id, offer]) => (offer ? [[id, offer] as const] : []))));
    this.isLooking.set(false);
  }

  stop(): void {
    this.question.ask();
    this.service.set(null);
    this.isLooking.set(false);
  }

  toggle(slot: ApplicationSlot): void {
    this.store.toggleEach([slot], this.source());
  }

  toggleAll(): void {
    const isApplied = this.isAppliedToOffered();
    const slots = this.slots().filter((slot) => slot.isApplied === isApplied);
    this.store.toggleEach(slots, this.source());
  }
}

const holds = (entry: BulkJobRequestEntry, { serviceCode }: ChosenService) =>
  checkedServices(entry).some((service) => service.serviceCode === serviceCode);

/**
 * Returns the service of a catalog entry. If the entry has options, this is the last one, and a note asks the user to
 * check it.
 */
function offerOf({ service, options = [] }: CatalogEntry, source: Vehicle): ChosenService | undefined {
  const option = options.at(-1)?.service;
  return option ? { ...option, appliedFromVehicleId: source.id } : service;
}
