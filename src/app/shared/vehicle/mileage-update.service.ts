import { computed, inject, Service, signal } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';

const KEY = 'mileageUpdateStatus';

/**
 * Some organisations want to know a vehicle's mileage before a service. This remembers whether the user has updated it.
 * Once in a session is enough.
 */
@Service()
export class MileageUpdateService {
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly user = inject(UserService).user;
  private readonly isDone = signal(this.wasDone());

  /** True while nothing can be booked, because the mileage has to be updated first. */
  readonly isPending = computed(() => {
    const isRequired = this.user().orgConfig?.['vehicle.mileage.optional'] === 'false';
    return isRequired && !this.isDone();
  });

  /** Saves a mileage that the user has typed but not saved. The field for the mileage sets this function. */
  readonly saveTyped = signal<(() => Promise<boolean>) | null>(null);

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.isDone.set(this.wasDone()));
  }

  done(): void {
    this.isDone.set(true);
    this.utilitiesService.setLocal(KEY, false);
  }

  private wasDone(): boolean {
    return this.utilitiesService.getLocal(KEY) === 'false';
  }
}
