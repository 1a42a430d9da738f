import { inject, Service, signal } from '@angular/core';
import { AuthService } from '../core/session/auth.service';

/** The vehicles for which the fleet dashboard has asked for quotes, until a page handles them. */
@Service()
export class RequestedVehicles {
  private readonly requested = signal<readonly number[]>([]);
  readonly ids = this.requested.asReadonly();

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.clear());
  }

  set(ids: readonly number[]): void {
    this.requested.set(ids);
  }

  clear(): void {
    this.requested.set([]);
  }
}
