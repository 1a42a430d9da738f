import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { ACCOUNT_STATUS } from '../../core/constants/users';
import type { UserData } from '../../core/records/user-data';
import type { ApiResponse } from '../../core/requests/api-response';
import { askForEach } from '../../core/requests/ask-for-each';
import { AskOnce } from '../../core/requests/ask-once';
import type { Call } from '../../core/requests/call';
import { codeOf, done, failed, findAdded, Outcome, reasonFor } from '../../core/requests/outcome';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { saveChanges } from '../../core/requests/save-changes';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { FleetService, Minion } from '../fleet.service';

const COMPONENT = 'employee-add-modal';
const TEAM = 'your employees';

/** Returns the message for a change of an employee that was not saved. */
export const whyNotUpdated = (outcome: Outcome<unknown>, otherwise: string): string =>
  outcome.is === 'outdated'
    ? 'This employee has been removed since you opened this page.'
    : reasonFor(outcome, { message: otherwise }).message;

/** Where an employee of an organisation works. */
export interface Workplace {
  readonly regionId: number;
  readonly hubId: number;
}

type NewPerson = UserData & { readonly email: string };

export interface EmployeeRemoval {
  readonly employee: Minion;
  readonly outcome: Outcome;
}

/**
 * What became of a new employee. `known` means that the person already has an account here. A former employee can be
 * reactivated.
 */
export type Addition =
  Outcome | { readonly is: 'known'; readonly employee: Minion; readonly isFormer: boolean };

const former: readonly (number | undefined)[] = [ACCOUNT_STATUS.SUSPENDED, ACCOUNT_STATUS.DISABLED];
const working: readonly (number | undefined)[] = [ACCOUNT_STATUS.ACTIVE, ACCOUNT_STATUS.TEMPORARY];

/**
 * Adds, changes and removes the employees of a fleet. Then it updates the lists, even if the user has left the page in
 * the meantime.
 */
@Service()
export class EmployeeChangesService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly fleetService = inject(FleetService);
  private readonly askOnce = inject(AskOnce);

  /**
   * Saves changes of an employee. `entered` are all fields of the form, which are sent as well. After a move to another
   * hub, the lists are loaded again: the employee may no longer belong to them.
   */
  async update(employee: Minion, changes: UserData, entered: object = {}): Promise<Outcome<unknown>> {
    const stillOpen = this.authService.watchSession();
    const exchange = {
      what: 'your change',
      record: `employee ${employee.id}`,
      load: async (): Promise<Minion | null> => {
        const team = await this.everybody(stillOpen, [employee]);
        const { vehicles } = employee;
        // The reply may lack the vehicles, so they are taken from the page's list.
        return team && { ...employee, ...team.find(({ id }) => id === employee.id), vehicles };
      },
      isRemoved: ({ status }: Minion) => former.includes(status) && !former.includes(employee.status),
      send: (changed: Minion) => this.userService.updateUser({ ...changed, ...entered }, false),
    };
    const outcome = await saveChanges(this.askOnce, exchange, changes);
    if (outcome.is === 'outdated' && stillOpen()) this.fleetService.hideEmployees([employee.id]);
    if (outcome.is !== 'done') return outcome;
    const { fetchDate, record } = outcome.answer;
    if (stillOpen()) this.show({ ...record, updateDate: fetchDate ?? record.updateDate });
    if (changes.hubId) this.refresh(stillOpen);
    return outcome;
  }

  /** Returns nothing if the user's session has ended meanwhile. */
  async remove(employees: readonly Minion[]): Promise<readonly EmployeeRemoval[]> {
    const stillOpen = this.authService.watchSession();
    // All removals share one request to find out who still works here.
    let looking: Promise<readonly Minion[] | null> | null = null;
    const look = () => (looking ??= this.everybody(stillOpen).finally(() => (looking = null)));
    const outcomes = await askForEach(stillOpen, employees, ({ id }) =>
      this.askOnce.remove({
        what: 'your request to remove the employee',
        place: TEAM,
        record: `employee ${id}`,
        send: () => this.userService.disableUser({ userId: id }),
        isGone: async () => {
          const team = await look();
          return team && !team.some((one) => one.id === id && working.includes(one.status));
        },
      }),
    );
    const removals = employees.map((employee, position) => ({ employee, outcome: outcomes[position] }));
    if (!stillOpen()) return [];
    this.fleetService.hideEmployees(
      removals.flatMap(({ employee, outcome }) => (outcome.is === 'done' ? employee.id : [])),
    );
    this.refresh(stillOpen);
    return removals;
  }

  async add(person: NewPerson, place?: Workplace): Promise<Addition> {
    const stillOpen = this.authService.watchSession();
    const known = this.fleetService.employees()?.map(({ id }) => id) ?? null;
    const isSame = ({ email }: UserData) => email?.toLowerCase() === person.email.toLowerCase();
    let prospectId = 0;
    const outcome = await this.askOnce.ask<object>({
      what: 'your new employee',
      place: TEAM,
      before: async () => {
        const reply = await replyOf(this.userService.newProspect({ ...person }, COMPONENT));
        prospectId = reply.prospectId ?? 0;
        return prospectId ? null : failed(reply.responseCode, reply.message);
      },
      send: () => this.hire(prospectId, place),
      look: async () => {
        const isMeant = (one: Minion) => isSame(one) && working.includes(one.status);
        return findAdded(await this.everybody(stillOpen), known, isMeant, () => ({}));
      },
    });
    if (outcome.is === 'done') this.refresh(stillOpen);
    if (codeOf(outcome) !== RESPONSE_CODE.ACCOUNT_EXISTS) return outcome;
    const employee = (await this.everybody(stillOpen))?.find(isSame);
    const isFormer = former.includes(employee?.status);
    return employee && (isFormer || working.includes(employee.status))
      ? { is: 'known', employee, isFormer }
      : outcome;
  }

  async reactivate({ id }: Minion): Promise<Outcome> {
    const stillOpen = this.authService.watchSession();
    const { ACTIVE } = ACCOUNT_STATUS;
    const outcome = await this.askOnce.ask<object>({
      what: 'your change',
      place: TEAM,
      record: `employee ${id}`,
      send: () => this.userService.updateUserStatus(id, ACTIVE, 'reactivate minion'),
      look: async () => {
        const team = await this.everybody(stillOpen);
        return team && (team.some((one) => one.id === id && one.status === ACTIVE) ? done({}) : failed());
      },
    });
    if (outcome.is === 'done') this.refresh(stillOpen);
    return outcome;
  }

  private hire(prospectId: number, place?: Workplace): Call<ApiResponse> {
    const { organizationId } = this.userService.user();
    return place
      ? this.userService.addSubAccount({ user: { organizationId, ...place }, prospectId }, COMPONENT)
      : this.userService.createMinion({ user: { masterUserId: this.masterUserId() }, prospectId }, COMPONENT);
  }

  /** Returns the id of the account to which the employees belong: the user's own, or that of the user's employer. */
  private masterUserId(): number {
    const { id, master, masterUserId } = this.userService.user();
    return (master ? id : masterUserId) ?? 0;
  }

  private show(employee: Minion): void {
    this.fleetService.showEmployee(employee);
    const { id, firstName, lastName, zip, email, phone, phoneE164, countryCode } = employee;
    if (id === this.userService.user().id)
      this.userService.updateUserData({ firstName, lastName, zip, email, phone, phoneE164, countryCode });
  }

  private refresh(stillOpen: () => boolean): void {
    if (stillOpen()) void this.fleetService.refresh();
  }

  /**
   * Loads all employees, including former ones. Returns null if they could not be loaded, and `known` if the user isn't
   * allowed to look them up.
   */
  private async everybody(
    stillOpen: () => boolean,
    known: readonly Minion[] | null = null,
  ): Promise<readonly Minion[] | null> {
    if (!stillOpen()) return null;
    const filter = { masterUserId: this.masterUserId(), includeInactive: true, basic: true };
    const reply = await replyOf(this.userService.getMinions(filter, COMPONENT));
    if (isDone(reply)) return (reply.minions ?? []) as readonly Minion[];
    return reply.responseCode ? known : null;
  }
}
