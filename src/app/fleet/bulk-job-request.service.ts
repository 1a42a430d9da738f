import { computed, inject, Service, signal } from '@angular/core';
import type { UserData } from '../core/records/user-data';
import type { Vehicle } from '../core/records/vehicle';
import { AuthService } from '../core/session/auth.service';

interface ChosenVehicles {
  /** The fleet user who asks for the quotes. */
  readonly user: UserData;
  /** In the order in which they were listed, with their new mileage. */
  readonly vehicles: readonly Vehicle[];
}

const nothing: ChosenVehicles = { user: {}, vehicles: [] };

/** Which vehicles are to get quotes together, on their way to the page that chooses the services. */
@Service()
export class BulkJobRequestService {
  private readonly chosen = signal(nothing);
  private readonly requestedIds = signal<readonly number[]>([]);

  readonly user = computed(() => this.chosen().user);
  readonly selectedVehicles = computed(() => this.chosen().vehicles);
  /** The one whose services are chosen first. */
  readonly selectedVehicleId = computed(() => this.chosen().vehicles[0]?.id ?? null);

  /** The vehicles that the fleet's dashboard asks quotes for, until a page takes them up. */
  readonly bulkVehicleIds = this.requestedIds.asReadonly();

  constructor() {
    inject(AuthService).userChanges.subscribe(() => {
      this.resetBulkJobRequest();
      this.resetBulkVehicleIds();
    });
  }

  selectVehicles(user: UserData, vehicles: readonly Vehicle[]): void {
    this.chosen.set({ user, vehicles });
  }

  resetBulkJobRequest(): void {
    this.chosen.set(nothing);
  }

  setVehicleId(ids: readonly number[]): void {
    this.requestedIds.set(ids);
  }

  resetBulkVehicleIds(): void {
    this.requestedIds.set([]);
  }
}
