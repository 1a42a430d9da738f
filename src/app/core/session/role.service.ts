import { inject, Service } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import type { UserRole } from '../records/user-role';
import { DeviceStorage } from '../utilities/device-storage';

/** The role in which a user of an organisation works. */
@Service()
export class RoleService {
  private readonly deviceStorage = inject(DeviceStorage);
  private readonly role = new BehaviorSubject(this.deviceStorage.getRecord<UserRole>('selectedUserRole'));

  getUserRole(): Observable<UserRole | null> {
    return this.role.asObservable();
  }

  setUserRole(role: UserRole | null, persist = true): void {
    if (persist) this.deviceStorage.setRecord('selectedUserRole', role);
    this.role.next(role);
  }
}
