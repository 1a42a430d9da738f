/*
 * Holds the state of the employee page and runs its changes. The fleet's list is sorted first and
 * then searched, while the selection is kept apart as ids and matched against the list whenever it
 * is read. Editing puts one employee's form into `edit`, and submitting that form sends only the
 * changed fields. Removal asks for confirmation, holds off further removals until the replies are
 * in, and then updates the selection and reports the result. Both wait for requests, so the user
 * may have moved on by the time they finish.
 */
import {
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { form, readonly, SchemaPathTree } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { faMinus } from '@fortawesome/free-solid-svg-icons/faMinus';
import { faUserPlus } from '@fortawesome/free-solid-svg-icons/faUserPlus';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { contactDisplayName } from '../../shared/pipes/contact-display-name.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { FleetService, Minion } from '../fleet.service';
import { ActionBarComponent } from '../list/action-bar.component';
import { MarkedCountComponent } from '../list/marked-count.component';
import { Marks, withMarks } from '../list/marks';
import { listOf } from '../list/names';
import { Orders, rowsInOrder } from '../list/order';
import { isWideWindow } from '../list/wide-window';
import { VehicleAssignment } from '../vehicles/move/vehicle-assignment';
import { vehicleNameOf } from '../vehicles/records/vehicle-columns';
import { vehiclesInScope } from '../vehicles/records/vehicle-groups';
import { openEmployeeAddModal } from './employee-add-modal.component';
import { EmployeeCardsComponent } from './employee-cards.component';
import { EmployeeChangesService, EmployeeRemoval, whyNotUpdated } from './employee-changes.service';
import {
  changesOf,
  EmployeeDetails,
  employeeDetailsOf,
  EmployeeEdit,
  employeeRules,
} from './employee-details';
import { employeeColumns, searchEmployees } from './employee-list';
import { EmployeeTableComponent } from './employee-table.component';
import { openPaymentMethodModal } from './payment-method-modal.component';

/** Lists the employees of a fleet, and lets its managers add, change and remove them. */
@Component({
  selector: 'app-employee-manager',
  imports: [
    ActionBarComponent,
    EmployeeCardsComponent,
    EmployeeTableComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MarkedCountComponent,
    MatButton,
  ],
  templateUrl: './employee-manager.component.html',
  host: { class: 'stack' },
})
export class EmployeeManagerComponent {
  private readonly userService = inject(UserService);
  private readonly fleetService = inject(FleetService);
  private readonly changes = inject(EmployeeChangesService);
  private readonly assignment = inject(VehicleAssignment);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  /** The text in the page's search box. */
  readonly query = input('');

  private readonly user = this.userService.user;
  private readonly role = inject(RoleService).role;
  protected readonly mayChangeUsers = computed(
    () => !!this.user().master || !!this.role()?.roleACL?.modifyUserDetails,
  );
  protected readonly isOrganization = computed(() => !!this.user().organizationId);
  protected readonly isWide = isWideWindow();

  protected readonly employees = this.fleetService.employees;
  protected readonly columns = computed(() => employeeColumns(this.isOrganization()));
  protected readonly orders = signal<Orders>([]);
  /**
   * Can be set by paging, but goes back to 1 with each new search text, since the old page may not
   * exist in a shorter result.
   */
  protected readonly page = linkedSignal({ source: this.query, computation: () => 1 });
  /**
   * Until the list has been loaded it counts as empty, so the signals that build on this one need
   * no check for null.
   */
  protected readonly sorted = computed(() =>
    rowsInOrder(this.employees() ?? [], this.columns(), this.orders()),
  );
  /**
   * Filtering keeps the order, so the found employees need no second sort.
   */
  protected readonly found = computed(() => searchEmployees(this.sorted(), this.query()));

  /** Users can't remove their own account here, nor the one to which the others belong. */
  protected readonly removable = computed(() => {
    // A user with id 7 whose `masterUserId` is 3 can remove neither 7 nor 3, nor anybody else who
    // is marked as `master`.
    const { id: ownId, masterUserId } = this.user();
    const others = (this.employees() ?? []).filter(
      ({ id, master }) => id !== ownId && id !== masterUserId && !master,
    );
    return new Set(others.map(({ id }) => id));
  });
  /** The ids of selected employees. They stay selected while a search hides them, and when the list is loaded again. */
  protected readonly marks = signal<Marks>(new Set());
  /**
   * Ids of employees who have left the list, or who can't be removed, may linger in `marks`. They
   * are ignored here, so a removal never includes them.
   */
  protected readonly marked = computed(() =>
    this.sorted().filter(({ id }) => this.marks().has(id) && this.removable().has(id)),
  );
  /**
   * Counts the selected employees whom the search hides. A narrow window ignores the search, so
   * the count is 0 there. The set compares objects, not ids, which works because both lists hold
   * the same objects as `sorted`.
   */
  protected readonly hidden = computed(() => {
    const shown = new Set(this.isWide() ? this.found() : this.sorted());
    return this.marked().filter((employee) => !shown.has(employee)).length;
  });

  /**
   * Each opening creates a new object, so comparing objects tells whether the same edit is still
   * open.
   */
  protected readonly edit = signal<EmployeeEdit | null>(null);
  protected readonly isBusy = signal(false);
  protected readonly icons = { remove: faMinus, add: faUserPlus };

  constructor() {
    describePage('Vidadi - Employee Manager');
  }

  protected mark(employees: readonly Minion[], isMarked: boolean): void {
    this.marks.update((marks) => withMarks(marks, employees, isMarked));
  }

  protected toggleCheck(employee: Minion): void {
    const { id } = employee;
    if (this.removable().has(id)) this.mark([employee], !this.marks().has(id));
  }

  /**
   * Starts an edit from the current record and replaces one that is still open, whose entered
   * values are lost.
   */
  protected openEdit(employee: Minion): void {
    const details = employeeDetailsOf(employee);
    const rules = (path: SchemaPathTree<EmployeeDetails>) => {
      // The original details go along so that an old value which breaks today's rules doesn't
      // block a change of another field.
      employeeRules(path, this.isOrganization(), details);
      // Keeps the values from changing while they are being saved. Here the action lasts until the
      // reply is in, so the form's own state is enough.
      readonly(path, { when: ({ state }) => state.submitting() });
    };
    // The action refers to `edit` itself, which works because it runs only on submission, when the
    // constant has been set. The injector is passed because a click handler has no injection
    // context, which `form` needs otherwise.
    const edit: EmployeeEdit = {
      employee,
      fields: form(signal(details), rules, {
        injector: this.injector,
        submission: { action: () => this.saveEmployeeUpdate(edit) },
      }),
    };
    this.edit.set(edit);
  }

  protected removeEmployees(): Promise<void> {
    return this.remove(this.marked(), 'Removed one or more employees successfully');
  }

  protected removeEmployee(employee: Minion): Promise<void> {
    return this.remove([employee], 'Removed your employee successfully');
  }

  protected async openAddEmployeeModal(): Promise<void> {
    await openEmployeeAddModal(this.modal);
  }

  protected async openEditEmployeeModal(employee: Minion): Promise<void> {
    await openEmployeeAddModal(this.modal, employee);
  }

  protected async openManagePaymentMethodsModal({ id }: Minion): Promise<void> {
    await openPaymentMethodModal(this.modal, id);
  }

  /** The entered values stay in the row until they have been saved. */
  private async saveEmployeeUpdate(edit: EmployeeEdit): Promise<void> {
    // The list may have been loaded again since the row was opened, so the newest record is the
    // base of the update. The changes are still measured against the record the user saw: if only
    // the e-mail address was edited, a phone number changed elsewhere is not sent back with its
    // old value.
    const employee = this.employees()?.find(({ id }) => id === edit.employee.id) ?? edit.employee;
    const outcome = await this.changes.update(employee, changesOf(edit.employee, edit.fields().value()));
    // The user may have begun to edit another employee.
    if (outcome.is === 'done') return this.edit.update((now) => (now === edit ? null : now));
    // The row stays open after a failure, so the user can correct the values or submit them again.
    const message = whyNotUpdated(outcome, 'We had trouble updating this user.');
    await this.showError({ header: 'Uh oh!', message });
  }

  private async remove(employees: readonly Minion[], success: string): Promise<void> {
    // Leaves before any dialog opens if another removal is running or nobody is selected.
    if (this.isBusy() || employees.length === 0) return;
    if (!(await this.isRemovalWanted(employees))) return;

    this.isBusy.set(true);
    const removals = await this.changes.remove(employees);
    this.isBusy.set(false);
    // Employees whose removal got no answer stay selected, for another attempt.
    const answered = removals.filter(({ outcome }) => codeOf(outcome));
    // A refusal is an answer too, so those employees lose their selection along with the removed
    // ones.
    this.mark(
      answered.map(({ employee }) => employee),
      false,
    );
    const trouble = troubleOf(removals);
    // The user may have left the list in the meantime.
    if (trouble) await openErrorDialog(this.modal, trouble, { primary: 'Back' });
    else if (!this.destroyRef.destroyed) this.snackBar.show(success);
  }

  /**
   * Asks the user to confirm the removal. It also removes the employees' vehicles, unless these are given to somebody
   * else first. The vehicles of an organisation stay.
   */
  private async isRemovalWanted(employees: readonly Minion[]): Promise<boolean> {
    const ids = employees.map(({ id }) => id);
    // Stays empty for an organisation, so its dialog has neither the hint nor the button for
    // moving vehicles.
    let vehicles = this.isOrganization() ? [] : employees.flatMap((one) => vehiclesInScope(one, undefined));
    // Each round shows the dialog once. Only a choice to move the vehicles leads to another round;
    // confirming or cancelling ends the loop.
    for (;;) {
      // Must start as false in every round, or a later confirmation would be taken for another
      // wish to move vehicles.
      let movesVehicles = false;
      const hint = `Vehicles that still belong to them: ${listOf(vehicles.map(vehicleNameOf))}. These will leave your fleet, too, and only their owners can bring them back.`;
      const isConfirmed = await openWarningModal(this.modal, {
        component: 'employee-removal-confirmation-dialog',
        title: employees.length > 1 ? `Remove ${employees.length} employees` : 'Remove employee',
        warningMessage: `Are you sure you'd like to remove ${listOf(employees.map(contactDisplayName))}?`,
        ...(vehicles.length > 0 && {
          warningContent: hint,
          before: { text: 'Move vehicles first', choose: () => (movesVehicles = true) },
        }),
      });
      if (!movesVehicles) return isConfirmed;
      // After a successful move the next dialog asks without the hint. If the move was given up,
      // the vehicles are kept and the same question returns.
      if (await this.assignment.assign(vehicles, ids)) vehicles = [];
      // The user may have left the page during the move, and then nothing is removed.
      if (this.destroyRef.destroyed) return false;
    }
  }

  private async showError(error: ErrorRecord): Promise<void> {
    if (!this.destroyRef.destroyed) await openErrorDialog(this.modal, error, { primary: 'Back' });
  }
}

/** Returns the error to show. If there are several, that is the first refusal. */
function troubleOf(removals: readonly EmployeeRemoval[]): ErrorRecord | null {
  // With one success, one missing answer and one refusal, two outcomes remain and the refusal
  // decides the message, although it comes last. Without a refusal, the first outcome that remains
  // supplies the reason.
  const notRemoved = removals.map(({ outcome }) => outcome).filter(({ is }) => is !== 'done');
  if (notRemoved.length === 0) return null;
  const refusal = notRemoved.find((outcome) => codeOf(outcome));
  const noAnswer = { message: 'We had trouble removing the selected user(s). Please try again.' };
  if (!refusal) return { header: 'Uh oh!', ...reasonFor(notRemoved[0], noAnswer) };
  const isBooked = codeOf(refusal) === RESPONSE_CODE.CANT_REMOVE;
  const reason = isBooked ? 'They may have an active job.' : 'Please try again.';
  return { message: `Uh oh! We had trouble removing one or more users. ${reason}` };
}
