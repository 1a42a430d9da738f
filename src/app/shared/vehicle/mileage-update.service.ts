import { computed, inject, Service, signal } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';

const KEY = 'mileageUpdateStatus';

/** Some organisations want a vehicle's mileage before they have services done. One update a visit will do. */
@Service()
export class MileageUpdateService {
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly user = inject(UserService).user;
  private readonly isDone = signal(this.wasDone());

  /** Nothing can be booked before the mileage has been updated. */
  readonly isPending = computed(() => {
    const isRequired = this.user().orgConfig?.['vehicle.mileage.optional'] === 'false';
    return isRequired && !this.isDone();
  });

  /** Saves what was typed into a field and not saved yet. The field that shows it sets this. */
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
