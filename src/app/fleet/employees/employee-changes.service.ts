import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { ACCOUNT_STATUS } from '../../core/constants/users';
import type { UserData } from '../../core/records/user-data';
import { AskOnce } from '../../core/requests/ask-once';
import { isDone, isSettled, replyOf } from '../../core/requests/reply-of';
import { saveChanges } from '../../core/requests/save-changes';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { FleetService, Minion } from '../fleet.service';

const COMPONENT = 'employee-add-modal';

/** Where an employee of an organisation works. */
export interface Workplace {
  readonly regionId: number;
  readonly hubId: number;
}

type NewPerson = UserData & { readonly email: string };

export interface Removal {
  readonly employee: Minion;
  readonly isRemoved: boolean;
  /** The backend's refusal; none when there was no answer. */
  readonly responseCode?: number;
}

/** What became of a new employee. Somebody who has worked here before can come back. */
export type Addition = 'added' | 'failed' | 'taken' | 'works here' | { readonly former: Minion };

const former: readonly (number | undefined)[] = [ACCOUNT_STATUS.SUSPENDED, ACCOUNT_STATUS.DISABLED];
const working: readonly (number | undefined)[] = [ACCOUNT_STATUS.ACTIVE, ACCOUNT_STATUS.TEMPORARY];

/**
 * Changes who works for a fleet. When no answer comes, or one that leaves it open, each operation looks what became of
 * the change before it answers. A change that was made is shown everywhere, also when its page was left meanwhile.
 */
@Service()
export class EmployeeChangesService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly fleetService = inject(FleetService);
  private readonly askOnce = inject(AskOnce);

  /**
   * Answers whether the changes are kept. The backend is sent what was entered, too. One who was moved may belong to
   * somebody else's list by now.
   */
  async update(employee: Minion, changes: UserData, entered: object = {}): Promise<boolean> {
    const stillOpen = this.authService.watchSession();
    const exchange = {
      what: 'your change',
      record: `employee ${employee.id}`,
      load: async (): Promise<Minion | null> => {
        const team = await this.everybody(stillOpen, [employee]);
        const { vehicles } = employee;
        // Only the list of the page is sure to have the vehicles, too.
        return team && { ...employee, ...team.find(({ id }) => id === employee.id), vehicles };
      },
      send: (changed: Minion) => this.userService.updateUser({ ...changed, ...entered }, false),
    };
    const outcome = await saveChanges(this.askOnce, exchange, changes);
    if (outcome.is !== 'done') return false;
    const { fetchDate, record } = outcome.answer;
    if (stillOpen()) this.show({ ...record, updateDate: fetchDate ?? record.updateDate });
    if (changes.hubId) this.refresh(stillOpen);
    return true;
  }

  /** All requests go out at once. */
  async remove(employees: readonly Minion[]): Promise<readonly Removal[]> {
    const stillOpen = this.authService.watchSession();
    const replies = await Promise.all(
      employees.map(({ id }) => replyOf(this.userService.disableUser({ userId: id }))),
    );
    const isOpen = !replies.every(({ responseCode }) => isSettled(responseCode));
    const team = isOpen ? await this.everybody(stillOpen) : null;
    const isGone = (id: number) =>
      !!team && !team.some((one) => one.id === id && working.includes(one.status));
    const removals = employees.map((employee, position): Removal => {
      const { responseCode } = replies[position];
      if (!isSettled(responseCode)) return { employee, isRemoved: isGone(employee.id) };
      return { employee, isRemoved: responseCode === RESPONSE_CODE.SUCCESS, responseCode };
    });
    this.fleetService.dropEmployees(
      removals.flatMap(({ employee, isRemoved }) => (isRemoved ? employee.id : [])),
    );
    this.refresh(stillOpen);
    return removals;
  }

  async add(person: NewPerson, place?: Workplace): Promise<Addition> {
    const stillOpen = this.authService.watchSession();
    const addition = await this.hire(person, place, stillOpen);
    if (addition === 'added') this.refresh(stillOpen);
    return addition;
  }

  async reactivate({ id }: Minion): Promise<boolean> {
    const stillOpen = this.authService.watchSession();
    const request = this.userService.updateUserStatus(id, ACCOUNT_STATUS.ACTIVE, 'reactivate minion');
    const { responseCode } = await replyOf(request);
    const isActive = isSettled(responseCode)
      ? responseCode === RESPONSE_CODE.SUCCESS
      : (await this.find(stillOpen, (one) => one.id === id))?.status === ACCOUNT_STATUS.ACTIVE;
    if (isActive) this.refresh(stillOpen);
    return isActive;
  }

  /** A person is recorded first, and then becomes an employee. */
  private async hire(
    person: NewPerson,
    place: Workplace | undefined,
    stillOpen: () => boolean,
  ): Promise<Addition> {
    const { responseCode, prospectId } = await replyOf(
      this.userService.newProspect({ ...person }, COMPONENT),
    );
    if (responseCode === RESPONSE_CODE.ACCOUNT_EXISTS) return this.whoHas(person.email, stillOpen);
    if (!prospectId || !stillOpen()) return 'failed';

    const { organizationId } = this.userService.getCurrentUserData();
    const account = place
      ? this.userService.addSubAccount({ user: { organizationId, ...place }, prospectId }, COMPONENT)
      : this.userService.createMinion({ user: { masterUserId: this.masterUserId() }, prospectId }, COMPONENT);
    const created = await replyOf(account);
    if (created.responseCode === RESPONSE_CODE.SUCCESS) return 'added';
    if (isSettled(created.responseCode)) return 'failed';
    return (await this.whoHas(person.email, stillOpen)) === 'works here' ? 'added' : 'failed';
  }

  /** The account to which the employees belong: the user's own, or that of the user's employer. */
  private masterUserId(): number {
    const { id, master, masterUserId } = this.userService.getCurrentUserData();
    return (master ? id : masterUserId) ?? 0;
  }

  private async whoHas(email: string, stillOpen: () => boolean): Promise<Addition> {
    const team = await this.everybody(stillOpen);
    if (!team) return 'failed';
    const employee = team.find((one) => one.email?.toLowerCase() === email.toLowerCase());
    if (employee && former.includes(employee.status)) return { former: employee };
    return working.includes(employee?.status) ? 'works here' : 'taken';
  }

  private show(employee: Minion): void {
    this.fleetService.keepEmployee(employee);
    const { id, firstName, lastName, zip, email, phone, phoneE164, countryCode } = employee;
    if (id === this.userService.getCurrentUserData().id)
      this.userService.updateUserData({ firstName, lastName, zip, email, phone, phoneE164, countryCode });
  }

  private refresh(stillOpen: () => boolean): void {
    if (stillOpen()) void this.fleetService.refresh();
  }

  private async find(stillOpen: () => boolean, test: (employee: Minion) => boolean) {
    return (await this.everybody(stillOpen))?.find(test);
  }

  /** Also those who don't work here any more. Null when they can't be had; `known` for who may not look them up. */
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
