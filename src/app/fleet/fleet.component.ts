import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatTabLink, MatTabNav, MatTabNavPanel } from '@angular/material/tabs';
import { RouterLink } from '@angular/router';
import { faCar, faMagnifyingGlass, faUsers } from '@fortawesome/free-solid-svg-icons';
import { combineLatest, filter } from 'rxjs';
import { FLEET_MANAGER_TAB } from '../core/constants/fleet';
import { ORGANIZATION_TYPES } from '../core/constants/users';
import type { UserData } from '../core/records/user-data';
import type { UserRole } from '../core/records/user-role';
import { RoleService } from '../core/session/role.service';
import { UserService } from '../core/user/user.service';
import { isNotEmpty } from '../core/utilities/emptiness';
import type { ErrorRecord } from '../shared/errors/error-record';
import { ErrorComponent } from '../shared/errors/error.component';
import { FullPageSpinnerComponent } from '../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent, WaitingType } from '../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../shared/widgets/icon.component';
import { EmployeeManagerComponent } from './employees/employee-manager.component';
import { FleetService } from './fleet.service';
import { VehicleManagerComponent } from './vehicles/vehicle-manager.component';

/** The vehicles and the employees of a fleet, each on a tab with an address of its own. */
@Component({
  selector: 'app-fleet',
  imports: [
    EmployeeManagerComponent,
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MatTabLink,
    MatTabNav,
    MatTabNavPanel,
    RouterLink,
    VehicleManagerComponent,
    WaitingTextComponent,
  ],
  templateUrl: './fleet.component.html',
  styleUrl: './fleet.component.scss',
})
export class FleetComponent {
  private readonly fleetService = inject(FleetService);

  /** The open tab, by its place. */
  readonly component = input<number>(FLEET_MANAGER_TAB.VEHICLES);
  readonly heading = input('');
  readonly waitingType = input<WaitingType>('default');

  protected readonly query = signal('');
  protected readonly isBusy = signal(true);
  protected readonly error = signal<ErrorRecord | null>(null);

  protected readonly tabs = computed(() =>
    [
      { name: 'Vehicles', address: '/fleet/vehicles', tab: FLEET_MANAGER_TAB.VEHICLES },
      { name: 'Employees', address: '/fleet/employees', tab: FLEET_MANAGER_TAB.EMPLOYEES },
    ].map((tab) => ({ ...tab, isOpen: tab.tab === this.component() })),
  );
  protected readonly tab = FLEET_MANAGER_TAB;
  protected readonly icons = { vehicles: faCar, employees: faUsers, search: faMagnifyingGlass };

  constructor() {
    const user = inject(UserService).getUserData();
    // Whatever changes the fleet asks for the user's record, with which everything is loaded anew.
    combineLatest([user.pipe(filter(isNotEmpty)), inject(RoleService).getUserRole()])
      .pipe(takeUntilDestroyed())
      .subscribe(([user, role]) => void this.load(user, role));
    inject(DestroyRef).onDestroy(() => this.fleetService.clear());
  }

  private async load(user: UserData, role: UserRole | null): Promise<void> {
    if (user.orgType === ORGANIZATION_TYPES.FLEET) {
      const { organizationId = 0 } = user;
      const { regionId = 0, hubId = 0 } = role?.orgContext ?? {};
      void this.fleetService.getVehicles({ organizationId, regionId, hubId });
    }
    const maySeeEmployees = user.master || role?.roleACL?.findEmployeesDetails;
    if (!maySeeEmployees) this.fleetService.showAlone(user);
    const isLoaded = !maySeeEmployees || (await this.fleetService.getEmployees(user));
    const message = 'We had trouble finding this fleet. Please try again.';
    this.error.set(isLoaded ? null : { header: 'Uh oh!', message });
    this.isBusy.set(false);
  }
}
