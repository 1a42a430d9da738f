import { computed, inject, Service, signal } from '@angular/core';
import { RequestedVehicles } from '../book/requested-vehicles';
import type { Vehicle } from '../core/records/vehicle';
import type { Outcome } from '../core/requests/outcome';
import { AuthService } from '../core/session/auth.service';
import type { BulkResult } from '../core/user/user-requests';
import { UserService } from '../core/user/user.service';
import { randomString } from '../core/utilities/random';
import { storeInTab, restoreFromTab } from '../core/utilities/tab-record';
import type { BulkJobRequestEntry } from './booking/bulk-job-request';

interface BulkJobRequest {
  /** Identifies this request, so that replies to another one are ignored. */
  readonly id: string;
  /** The fleet user who asks for the quotes. Nobody else may see the request. */
  readonly userId?: number;
  /** The vehicles with their new mileage and their services, in the order in which they are shown. */
  readonly entries: readonly BulkJobRequestEntry[];
}

/** Quotes that are being asked for. */
interface Sending {
  readonly id: string;
  readonly outcome: Promise<Outcome<readonly BulkResult[]>>;
}

const STORED = 'bulkJobRequest';

const newRequest = (): BulkJobRequest => ({ id: randomString(20), entries: [] });

/**
 * Stores the vehicles of a bulk quote, and the services that have been chosen for them. The user finds them again after
 * another page or a reload.
 */
@Service()
export class BulkJobRequestService {
  private readonly user = inject(UserService).user;
  private readonly stored = signal(restoreFromTab<BulkJobRequest>(STORED) ?? newRequest());
  private readonly requested = inject(RequestedVehicles);
  private sending: Sending | null = null;
  /** The id of the request whose page is open. */
  openId = '';
  private reported: Outcome<unknown> | null = null;

  readonly request = computed(() => (this.stored().userId === this.user().id ? this.stored() : newRequest()));
  readonly selectedVehicles = computed(() => this.request().entries.map(({ vehicle }) => vehicle));
  /** The vehicle whose services are chosen first. */
  readonly selectedVehicleId = computed(() => this.selectedVehicles()[0]?.id ?? null);

  /** The vehicles for which the fleet dashboard has asked for quotes, until a page handles them. */
  readonly bulkVehicleIds = this.requested.ids;

  constructor() {
    inject(AuthService).departures.subscribe(() => this.stored.set(newRequest()));
  }

  /** Begins a bulk quote for these vehicles. Vehicles that were selected before keep their services. */
  selectVehicles(vehicles: readonly Vehicle[]): void {
    const { id: formerId, entries } = this.request();
    const id = this.outcomeOf(formerId) ? newRequest().id : formerId;
    const former = new Map(entries.map(({ vehicle, services }) => [vehicle.id, services]));
    const chosen = vehicles.map((vehicle) => ({ vehicle, services: former.get(vehicle.id) ?? [] }));
    this.set({ id, userId: this.user().id, entries: chosen });
  }

  /**
   * Stores what a page has made of its request, unless that has been cleared since: a page closes only after its user has
   * signed out.
   */
  storeEntries(id: string, entries: readonly BulkJobRequestEntry[]): void {
    if (this.stored().id !== id) return;
    this.set(entries.length > 0 ? { ...this.stored(), entries } : newRequest());
  }

  /** Notes that quotes are being asked for. Their user may leave the page, and come back before the answer. */
  noteSending(id: string, outcome: Sending['outcome']): void {
    const sending = { id, outcome };
    this.sending = sending;
    void outcome.then(() => {
      if (this.sending === sending) this.sending = null;
    });
  }

  outcomeOf(id: string): Sending['outcome'] | null {
    return this.sending?.id === id ? this.sending.outcome : null;
  }

  /**
   * Stores what is left of a request whose page was closed before the answer came. Returns whether the user still has to
   * read the outcome: a user who has come back reads it there, and one who has left twice reads it once.
   */
  settle(id: string, outcome: Outcome<unknown>, entries: readonly BulkJobRequestEntry[]): boolean {
    if (this.openId === id || this.reported === outcome) return false;
    this.reported = outcome;
    this.storeEntries(id, entries);
    return true;
  }

  setVehicleId(ids: readonly number[]): void {
    this.requested.set(ids);
  }

  resetBulkVehicleIds(): void {
    this.requested.clear();
  }

  private set(request: BulkJobRequest): void {
    this.stored.set(request);
    storeInTab(STORED, request);
  }
}
