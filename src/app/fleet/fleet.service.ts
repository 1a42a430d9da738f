import { computed, inject, Service, signal } from '@angular/core';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { ORGANIZATION_TYPES } from '../core/constants/users';
import type { OrgScope } from '../core/records/org-scope';
import type { UserData } from '../core/records/user-data';
import type { Vehicle } from '../core/records/vehicle';
import { answerOf, isDone, replyOf } from '../core/requests/reply-of';
import { AuthService } from '../core/session/auth.service';
import { RoleService } from '../core/session/role.service';
import { UserService } from '../core/user/user.service';
import { LoadedList } from '../core/utilities/loaded-list';
import { withPatience } from '../platform/patience';
import { withRecord } from '../core/utilities/records';

const COMPONENT = 'fleet-service';

/** An employee of a fleet. */
export type Minion = UserData & { readonly id: number; readonly updateDate?: string };

/**
 * Holds the employees of a fleet with their vehicles, and the vehicles of an organisation, while the fleet's page is
 * open. Both lists are null until they have been loaded. After a change, call the methods below to update them.
 */
@Service()
export class FleetService {
  private readonly userService = inject(UserService);
  private readonly role = inject(RoleService).role;
  private readonly employeeList = new LoadedList<Minion>();
  private readonly vehicleList = new LoadedList<Vehicle>();
  private readonly isMissing = signal(false);

  readonly employees = this.employeeList.records;
  readonly vehicles = this.vehicleList.records;
  /** True if the employees or the organisation's vehicles could not be loaded. */
  readonly hasFailed = this.isMissing.asReadonly();
  /** True while a list takes long to load. Until it comes, the page shows what else there is. */
  readonly isLate = signal(false);
  /** An organisation's vehicles have a list of their own, which takes the place of the employees' vehicles. */
  readonly hasOwnVehicles = computed(() => {
    const { orgType, organizationId } = this.userService.user();
    return orgType === ORGANIZATION_TYPES.FLEET && !!organizationId;
  });
  readonly isLoading = computed(() => {
    const isComplete = this.employees() && (this.vehicles() || !this.hasOwnVehicles());
    return !isComplete && !this.hasFailed() && !this.isLate();
  });

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.clear());
  }

  /** Loads everything that the user may see. */
  async load(): Promise<void> {
    this.isMissing.set(false);
    const user = this.userService.getCurrentUserData();
    const { orgContext, roleACL } = this.role() ?? {};
    const { organizationId = 0, orgType } = user;
    const { regionId = 0, hubId = 0 } = orgContext ?? {};
    const isFleet = orgType === ORGANIZATION_TYPES.FLEET;
    const vehicles = isFleet ? this.getVehicles({ organizationId, regionId, hubId }) : true;
    const maySeeEmployees = user.master || roleACL?.findEmployeesDetails;
    if (!maySeeEmployees) this.employeeList.set([user as Minion]);
    const employees = maySeeEmployees ? this.getEmployees(user) : true;
    // Without an organisation there are only the employees' vehicles, and the user's own.
    const lists = Promise.all([employees, organizationId ? vehicles : true, this.getOwn(!maySeeEmployees)]);
    this.isLate.set((await withPatience(lists)) === null);
    const areLoaded = await lists;
    this.isLate.set(false);
    this.isMissing.set(areLoaded.includes(false));
  }

  /** Loads everything again after a change whose consequences only the backend knows. */
  async refresh(): Promise<void> {
    if (this.employees() || this.hasFailed()) await this.load();
    else await answerOf(this.userService.getUser());
  }

  /**
   * Loads the user's own record, whose vehicles may have changed since the sign-in. If the user `isAlone`, it is also
   * the list of employees. Returns false if it could not be loaded.
   */
  private async getOwn(isAlone: boolean): Promise<boolean> {
    const ask = async () => {
      const user = await answerOf(this.userService.getUser());
      return user?.id ? [user as Minion] : null;
    };
    return isAlone ? this.employeeList.load(ask) : !!(await ask());
  }

  /**
   * Loads the user's employees. Without any, the list contains only the user. Returns false if they could not be
   * loaded.
   */
  getEmployees(user: UserData): Promise<boolean> {
    return this.employeeList.load(async () => {
      const body = { masterUserId: user.master ? user.id : user.masterUserId };
      const { responseCode, minions } = await replyOf(this.userService.getMinions(body, COMPONENT));
      if (responseCode !== RESPONSE_CODE.SUCCESS) return null;
      return (minions?.length ? minions : [user]) as readonly Minion[];
    });
  }

  /** Loads the vehicles of an organisation, or of a part of it. Returns false if they could not be loaded. */
  async getVehicles(scope: Required<OrgScope>): Promise<boolean> {
    const isLoaded = await this.vehicleList.load(async () => {
      const reply = await replyOf(this.userService.getVehicles(COMPONENT, scope));
      return isDone(reply) ? (reply.vehicles ?? []) : null;
    });
    // With an empty list, the page shows the employees' vehicles and doesn't wait any longer.
    if (!isLoaded && !this.vehicles()) this.vehicleList.set([]);
    return isLoaded;
  }

  /** Updates an employee in the list. */
  showEmployee(employee: Minion): void {
    this.employeeList.change((all) => withRecord(all, employee));
  }

  hideEmployees(ids: readonly number[]): void {
    this.employeeList.change((all) => all.filter(({ id }) => !ids.includes(id)));
  }

  /** Updates vehicles in the lists, including the user's own. */
  showVehicles(saved: readonly Vehicle[]): void {
    const byId = new Map(saved.map((vehicle) => [vehicle.id, vehicle]));
    this.changeVehicles((vehicles) =>
      vehicles.map((vehicle) => {
        const now = byId.get(vehicle.id);
        return now ? { ...vehicle, ...now } : vehicle;
      }),
    );
  }

  hideVehicles(dropped: readonly Vehicle[]): void {
    const ids = new Set(dropped.map(({ id }) => id));
    this.changeVehicles((vehicles) => vehicles.filter(({ id }) => !ids.has(id)));
  }

  /** Clears the lists, so that the next page begins without old records. */
  clear(): void {
    this.employeeList.set(null);
    this.vehicleList.set(null);
    this.isMissing.set(false);
    this.isLate.set(false);
  }

  private changeVehicles(change: (vehicles: readonly Vehicle[]) => readonly Vehicle[]): void {
    this.vehicleList.change(change);
    this.employeeList.change((all) =>
      all.map((employee) => ({ ...employee, vehicles: change(employee.vehicles ?? []) })),
    );
    const { vehicles } = this.userService.getCurrentUserData();
    if (vehicles?.length) this.userService.updateUserData({ vehicles: change(vehicles) });
  }
}
