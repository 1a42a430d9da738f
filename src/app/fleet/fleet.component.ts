import { Component, computed, DestroyRef, inject, input, linkedSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatTabLink, MatTabNav, MatTabNavPanel } from '@angular/material/tabs';
import { RouterLink } from '@angular/router';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faMagnifyingGlass } from '@fortawesome/free-solid-svg-icons/faMagnifyingGlass';
import { faUsers } from '@fortawesome/free-solid-svg-icons/faUsers';
import { combineLatest, distinctUntilChanged, filter, map } from 'rxjs';
import { RoleService } from '../core/session/role.service';
import { UserService } from '../core/user/user.service';
import { ErrorComponent } from '../shared/errors/error.component';
import { TryAgainComponent } from '../shared/errors/try-again.component';
import { FullPageSpinnerComponent } from '../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../shared/widgets/icon.component';
import { EmployeeManagerComponent } from './employees/employee-manager.component';
import { FleetService } from './fleet.service';
import { HealthCheck } from './vehicles/health-check';
import { VehicleAssignment } from './vehicles/move/vehicle-assignment';
import { VehicleManagerComponent } from './vehicles/vehicle-manager.component';

/** The tabs of the page, by the last part of their addresses. */
export const FLEET_TABS = {
  vehicles: { heading: 'Select Vehicles', waitingType: 'loadingVehicles' },
  'add-vehicle': { heading: 'Fleet Manager', waitingType: 'default' },
  employees: { heading: 'Employees', waitingType: 'loadingEmployees' },
} as const;

/** Shows the vehicles and the employees of a fleet, each on a tab with an address of its own. */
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
    TryAgainComponent,
    VehicleManagerComponent,
    WaitingTextComponent,
  ],
  providers: [HealthCheck, VehicleAssignment],
  templateUrl: './fleet.component.html',
  styleUrl: './fleet.component.scss',
})
export class FleetComponent {
  protected readonly fleetService = inject(FleetService);
  protected readonly assignment = inject(VehicleAssignment);
  private readonly user = inject(UserService).user;

  readonly tab = input.required<keyof typeof FLEET_TABS>();

  protected readonly texts = computed(() => FLEET_TABS[this.tab()]);
  protected readonly isForEmployees = computed(() => this.tab() === 'employees');
  /** The text in the search box. On each tab the box is empty at first. */
  protected readonly query = linkedSignal({ source: this.tab, computation: () => '' });

  protected readonly tabs = computed(() => [
    { name: 'Vehicles', address: '/fleet/vehicles', isOpen: !this.isForEmployees() },
    { name: 'Employees', address: '/fleet/employees', isOpen: this.isForEmployees() },
  ]);
  /**
   * Whether the list of the open tab is missing. The vehicles of an organisation have a list of their own, other
   * vehicles come with their employees.
   */
  protected readonly lacksList = computed(() => {
    const hasOwnList = !this.isForEmployees() && !!this.user().organizationId;
    return hasOwnList ? !this.fleetService.vehicles()?.length : !this.fleetService.employees();
  });
  protected readonly notFound = {
    header: 'Uh oh!',
    message: 'We had trouble finding this fleet. Please try again.',
  };
  protected readonly icons = { vehicles: faCar, employees: faUsers, search: faMagnifyingGlass };

  constructor() {
    const userId = inject(UserService)
      .getUserData()
      .pipe(
        map(({ id }) => id),
        distinctUntilChanged(),
      );
    combineLatest([userId, inject(RoleService).getUserRole()])
      .pipe(
        // After a sign-out in another tab, the role goes while this page is still open.
        filter(([id]) => !!id),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.fleetService.load());
    inject(DestroyRef).onDestroy(() => this.fleetService.clear());
  }
}
