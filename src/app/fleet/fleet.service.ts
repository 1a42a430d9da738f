import { inject, Service, signal } from '@angular/core';
import { RESPONSE_CODE } from '../core/constants/response-code';
import type { OrgScope } from '../core/records/org-scope';
import type { UserData } from '../core/records/user-data';
import type { Vehicle } from '../core/records/vehicle';
import { isDone, replyOf } from '../core/requests/reply-of';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { LatestQuestion } from '../core/utilities/latest-question';
import { withRecord } from '../core/utilities/records';

const COMPONENT = 'fleet-service';

/** An employee of a fleet. */
export type Minion = UserData & { readonly id: number; readonly updateDate?: string };

/**
 * The employees of a fleet, each with the vehicles that they drive, and the vehicles of an organisation. Both are null
 * until they are known. An answer that a newer question, a clearing or another sign-in has overtaken changes nothing.
 */
@Service()
export class FleetService {
  private readonly userService = inject(UserService);
  private readonly employeeList = signal<readonly Minion[] | null>(null);
  private readonly vehicleList = signal<readonly Vehicle[] | null>(null);
  private readonly employeesAsked = new LatestQuestion();
  private readonly vehiclesAsked = new LatestQuestion();

  readonly employees = this.employeeList.asReadonly();
  readonly vehicles = this.vehicleList.asReadonly();

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.clear());
  }

  /** Loads the user's employees; who has none stands there alone. Answers false when they can't be had. */
  async getEmployees(user: UserData): Promise<boolean> {
    const isNewest = this.employeesAsked.ask();
    const body = { masterUserId: user.master ? user.id : user.masterUserId };
    const { responseCode, minions } = await replyOf(this.userService.getMinions(body, COMPONENT));
    if (!isNewest()) return true;
    if (responseCode !== RESPONSE_CODE.SUCCESS) return false;
    this.employeeList.set((minions?.length ? minions : [user]) as readonly Minion[]);
    return true;
  }

  /** Loads the vehicles of an organisation, or of a part of it. Answers false when they can't be had. */
  async getVehicles(scope: Required<OrgScope>): Promise<boolean> {
    const isNewest = this.vehiclesAsked.ask();
    const reply = await replyOf(this.userService.getVehicles(COMPONENT, scope));
    if (!isNewest()) return true;
    if (!isDone(reply)) return false;
    this.vehicleList.set(reply.vehicles ?? []);
    return true;
  }

  /** For users who may not ask for employees: they see themselves. */
  showAlone(user: UserData): void {
    this.employeesAsked.ask();
    this.employeeList.set([user as Minion]);
  }

  /** Shows an employee as they are now. */
  keepEmployee(employee: Minion): void {
    this.employeeList.update((all) => all && withRecord(all, employee));
  }

  /** Until the list is loaded again. */
  dropEmployees(ids: readonly number[]): void {
    this.employeeList.update((all) => all && all.filter(({ id }) => !ids.includes(id)));
  }

  /** Forgets everything, so that the next page starts from nothing. */
  clear(): void {
    this.employeesAsked.ask();
    this.vehiclesAsked.ask();
    this.employeeList.set(null);
    this.vehicleList.set(null);
  }
}
