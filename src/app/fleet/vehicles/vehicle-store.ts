import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { FleetService, Minion } from '../fleet.service';
import { Marks, withMarks } from '../list/marks';
import { Orders, rowsInOrder } from '../list/order';
import { HealthCheck } from './health-check';
import { vehicleColumns } from './records/vehicle-columns';
import { filterVehicles, isFiltering, NO_FILTER } from './records/vehicle-filter';
import { foundFirst, VehicleGroup, vehiclesInScope } from './records/vehicle-groups';
import { countHealth } from './records/vehicle-health';
import { VehicleChangesService } from './vehicle-changes.service';

/** Knows the vehicles on the page, and which of them are shown and selected. */
@Injectable()
export class VehicleStore {
  private readonly fleetService = inject(FleetService);
  private readonly healthCheck = inject(HealthCheck);
  private readonly changes = inject(VehicleChangesService);

  readonly user = inject(UserService).user;
  readonly role = inject(RoleService).role;
  readonly mayChangeVehicles = computed(
    () => !!this.user().master || !!this.role()?.roleACL?.modifyVehicleDetailByManagers,
  );

  /**
   * Once an organisation has vehicles, they are listed without their employees, even if all of them are later removed.
   */
  readonly isOrganization = linkedSignal<readonly Vehicle[] | null, boolean>({
    source: this.fleetService.vehicles,
    computation: (vehicles, before) =>
      !!before?.value || (!!vehicles?.length && !!this.user().organizationId),
  });
  /**
   * A master's own vehicles are listed with those of the employees, even if the list of employees leaves out the
   * master.
   */
  readonly employees = computed<readonly Minion[]>(() => {
    const employees = this.fleetService.employees() ?? [];
    const { id = 0, master, vehicles } = this.user();
    if (!master || employees.some((employee) => employee.id === id)) return employees;
    const own = vehicles?.filter(({ userId }) => userId === id) ?? [];
    return own.length > 0 ? [{ ...this.user(), id, vehicles: own }, ...employees] : employees;
  });
  /** The list as it was loaded, or null before that. */
  readonly loaded = computed(() =>
    this.isOrganization() ? this.fleetService.vehicles() : this.fleetService.employees(),
  );
  /** The vehicles of an organisation may arrive after the employees, and then replace the employees' ones. */
  readonly isComplete = computed(
    () => !!this.loaded() && (!this.fleetService.hasOwnVehicles() || !!this.fleetService.vehicles()),
  );
  readonly filter = signal(NO_FILTER);
  readonly columns = computed(() => vehicleColumns('vehicles', this.role()?.organizationDetails));
  readonly orders = signal<Orders>([]);

  private readonly lists = computed(() => {
    const shown = (vehicles: readonly Vehicle[] | null = []) => this.changes.asShown(vehicles ?? []);
    if (this.isOrganization()) return [{ employee: null, vehicles: shown(this.fleetService.vehicles()) }];
    return this.employees().map((employee) => ({ employee, vehicles: shown(employee.vehicles) }));
  });
  readonly groups = computed<readonly VehicleGroup[]>(() => {
    const filter = this.filter();
    const columns = this.columns();
    const isSearch = isFiltering(filter);
    // The health only matters to a search. Without one it isn't read here, so that the lists are not updated with each
    // answer.
    const known = isSearch ? this.healthCheck.known() : new Map();
    const groups = this.lists().map(({ employee, vehicles }) => {
      const inScope = employee
        ? vehiclesInScope({ ...employee, vehicles }, this.role()?.orgContext)
        : vehicles;
      const shown = rowsInOrder(filterVehicles(inScope, filter, known, columns), columns, this.orders());
      return { employee, vehicles, shown };
    });
    return isSearch ? foundFirst(groups) : groups;
  });
  readonly listed = computed(() => this.lists().flatMap(({ vehicles }) => vehicles));
  readonly shown = computed(() => this.groups().flatMap(({ shown }) => shown));
  readonly healthCounts = computed(() => countHealth(this.listed(), this.healthCheck.known()));

  /** Ids of marked vehicles. They stay marked while a search hides them, and when the list is loaded again. */
  readonly marks = signal<Marks>(new Set());
  readonly marked = computed(() => this.listed().filter((vehicle) => this.isMarked(vehicle)));
  readonly markedAndShown = computed(() => this.shown().filter((vehicle) => this.isMarked(vehicle)));

  /** Loads the health of the listed vehicles. Returns false if that failed. */
  checkHealth(): Promise<boolean> {
    return this.healthCheck.check(() =>
      this.lists().map(({ employee, vehicles }) => {
        const own = employee ? vehicles.filter(({ userId }) => userId === employee.id) : vehicles;
        return own.flatMap(({ id }) => id ?? []);
      }),
    );
  }

  mark(vehicles: readonly Vehicle[], isMarked: boolean): void {
    this.marks.update((marks) => withMarks(marks, vehicles, isMarked));
  }

  toggle(vehicle: Vehicle): void {
    this.mark([vehicle], !this.isMarked(vehicle));
  }

  private isMarked({ id = 0 }: Vehicle): boolean {
    return this.marks().has(id);
  }
}
