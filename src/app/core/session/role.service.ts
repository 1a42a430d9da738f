import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, Observable } from 'rxjs';
import type { UserRole } from '../records/user-role';
import { UtilitiesService } from '../utilities/utilities.service';

/** The role in which a user of an organisation works. */
@Service()
export class RoleService {
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly selected = new BehaviorSubject(
    this.utilitiesService.getRecord<UserRole>('selectedUserRole'),
  );
  readonly role = toSignal(this.selected, { requireSync: true });

  getUserRole(): Observable<UserRole | null> {
    return this.selected.asObservable();
  }

  setUserRole(role: UserRole | null, persist = true): void {
    if (persist) this.utilitiesService.setRecord('selectedUserRole', role);
    this.selected.next(role);
  }
}
