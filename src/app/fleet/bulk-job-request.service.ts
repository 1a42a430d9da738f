import { computed, inject, Service, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Vehicle } from '../core/records/vehicle';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { randomString } from '../core/utilities/random';
import { keepInTab, takeFromTab } from '../core/utilities/tab-record';
import type { BulkJobRequestEntry } from './booking/bulk-job-request';

interface BulkJobRequest {
  /** Tells replies to this request from those to another one. */
  readonly id: string;
  /** The fleet user who asks for the quotes: it is nobody else's. */
  readonly userId?: number;
  /** In the order in which the vehicles were listed, with their new mileage. */
  readonly entries: readonly BulkJobRequestEntry[];
}

const STORED = 'bulkJobRequest';

const newRequest = (): BulkJobRequest => ({ id: randomString(20), entries: [] });

/**
 * Which vehicles are to get quotes together, on their way to the page that chooses the services, and what was chosen
 * there when that page was left. It is there again for whoever comes back, also after a reload.
 */
@Service()
export class BulkJobRequestService {
  private readonly user = toSignal(inject(UserService).getUserData(), { requireSync: true });
  private readonly left = signal(takeFromTab<BulkJobRequest>(STORED) ?? newRequest());
  private readonly requestedIds = signal<readonly number[]>([]);

  readonly request = computed(() => (this.left().userId === this.user().id ? this.left() : newRequest()));
  readonly selectedVehicles = computed(() => this.request().entries.map(({ vehicle }) => vehicle));
  /** The one whose services are chosen first. */
  readonly selectedVehicleId = computed(() => this.selectedVehicles()[0]?.id ?? null);

  /** The vehicles that the fleet's dashboard asks quotes for, until a page takes them up. */
  readonly bulkVehicleIds = this.requestedIds.asReadonly();

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.resetBulkVehicleIds());
  }

  /** Those that were chosen before keep their services. */
  selectVehicles(vehicles: readonly Vehicle[]): void {
    const { id, entries } = this.request();
    const former = new Map(entries.map(({ vehicle, services }) => [vehicle.id, services]));
    const chosen = vehicles.map((vehicle) => ({ vehicle, services: former.get(vehicle.id) ?? [] }));
    this.set({ id, userId: this.user().id, entries: chosen });
  }

  keep(entries: readonly BulkJobRequestEntry[]): void {
    this.set(entries.length > 0 ? { ...this.left(), entries } : newRequest());
  }

  setVehicleId(ids: readonly number[]): void {
    this.requestedIds.set(ids);
  }

  resetBulkVehicleIds(): void {
    this.requestedIds.set([]);
  }

  private set(request: BulkJobRequest): void {
    this.left.set(request);
    keepInTab(STORED, request);
  }
}
