import { inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, filter, fromEvent, Observable } from 'rxjs';
import type { UserRole } from '../records/user-role';
import { UtilitiesService } from '../utilities/utilities.service';

const KEY = 'selectedUserRole';

/** The role in which a user of an organisation works. All tabs use the role that is stored on the device. */
@Service()
export class RoleService {
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly selected = new BehaviorSubject(this.stored());
  readonly role = toSignal(this.selected, { requireSync: true });
  /** Resolves when the user has chosen a role. Null while the client doesn't ask for one. */
  readonly question = signal<Promise<void> | null>(null);

  constructor() {
    fromEvent<StorageEvent>(window, 'storage')
      .pipe(
        filter(({ key }) => key === KEY || key === null),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.followStored());
  }

  getUserRole(): Observable<UserRole | null> {
    return this.selected.asObservable();
  }

  setUserRole(role: UserRole | null, persist = true): void {
    if (persist) this.utilitiesService.setRecord(KEY, role);
    // Every listener loads its data again, so only a real change is passed on.
    if (JSON.stringify(role) !== JSON.stringify(this.selected.value)) this.selected.next(role);
  }

  followStored(): void {
    this.setUserRole(this.stored(), false);
  }

  /** Returns whether the user has chosen a role, or has chosen to have none. */
  isSettled(): boolean {
    return this.utilitiesService.getLocal(KEY) !== null;
  }

  private stored(): UserRole | null {
    return this.utilitiesService.getRecord<UserRole>(KEY);
  }
}
