/*
 * Adds an employee or updates an existing one through a form in a dialog. Submitting runs
 * addOrUpdateEmployee, which picks the path by whether the employee input is set. Each path
 * returns a text: an empty one closes the dialog, any other is shown as an error while the form
 * stays open. Adding somebody who is already known may lead on to an offer to reactivate them.
 * Users of an organization enter a region and hub, others a zip.
 */
import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { reasonFor } from '../../core/requests/outcome';
import { UserService } from '../../core/user/user.service';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { openConfirmDialog } from '../../shared/dialogs/confirm-dialog-content.component';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { PlaceFieldsComponent, placeRules } from '../../shared/forms/place-fields.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { CellPhoneComponent } from '../../shared/phone-number/cell-phone.component';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import type { Minion } from '../fleet.service';
import { EmployeeChangesService, whyNotUpdated, Workplace } from './employee-changes.service';
import { employeeRules, recordOf } from './employee-details';

const notAdded = { message: 'We had trouble adding the user. Please try again.' };

/**
 * Opens the dialog that adds an employee, or changes the details of the given one. Resolves when the dialog has closed.
 */
export async function openEmployeeAddModal(modal: VidadiModalService, employee?: Minion): Promise<void> {
  await openComponentDialog(modal, EmployeeAddModalComponent, {
    title: employee ? 'Update Employee Info' : 'Add Employee',
    inputs: { employee },
    closeOn: ({ closed }) => [closed],
    width: '440px',
  });
}

@Component({
  selector: 'app-employee-add-modal',
  imports: [
    CellPhoneComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
    PlaceFieldsComponent,
  ],
  templateUrl: './employee-add-modal.component.html',
})
export class EmployeeAddModalComponent {
  private readonly changes = inject(EmployeeChangesService);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);

  /** The employee to edit. Without one, a new employee is added. */
  readonly employee = input<Minion>();
  readonly closed = output();

  private readonly user = inject(UserService).user;
  /**
   * Read once, when the dialog is created. It must stay above the form, whose rules take its
   * value.
   */
  protected readonly isOrganization = !!this.user().organizationId;

  protected readonly employeeForm = form(
    signal({
      fullName: '',
      zip: '',
      phone: null as PhoneData | null,
      email: '',
      region: null as number | null,
      hub: null as number | null,
    }),
    (path) => {
      employeeRules(path, this.isOrganization);
      placeRules(path, () => this.isOrganization);
    },
    { submission: { action: () => this.addOrUpdateEmployee() } },
  );

  protected readonly fullName = fullName;

  /**
   * An empty trouble means that there is nothing to report, not that something was saved:
   * declining to reactivate a former employee also ends here and closes the dialog.
   */
  private async addOrUpdateEmployee(): Promise<void> {
    const employee = this.employee();
    const trouble = employee ? await this.updateEmployee(employee) : await this.addEmployee();
    // The dialog may have been closed while the request was running. Emitting from a destroyed
    // component throws, and an error dialog would appear over whatever the user does now.
    if (this.destroyRef.destroyed) return;
    // The form keeps what was entered, for another attempt.
    const error = { header: 'Uh oh!', message: trouble };
    if (trouble) await openErrorDialog(this.modal, error, { primary: 'Back' });
    else this.closed.emit();
  }

  /** Returns an error message, or an empty text. */
  private async updateEmployee(employee: Minion): Promise<string> {
    const details = this.employeeForm().value();
    // A complete workplace takes the place of the zip: region 3 with hub 7 adds regionId 3 and
    // hubId 7, while a region without a hub adds the zip instead.
    const changes = { ...recordOf(details), ...(this.workplace() ?? { zip: details.zip }) };
    const outcome = await this.changes.update(employee, changes, this.entered());
    if (outcome.is !== 'done')
      return whyNotUpdated(outcome, 'We had trouble editting the user. Please try again.');
    this.snackBar.show('Employee updated successfully.');
    return '';
  }

  private async addEmployee(): Promise<string> {
    const addition = await this.changes.add(this.entered(), this.workplace());
    if (addition.is === 'done') {
      this.snackBar.show('Employee added successfully.');
      return '';
    }
    // The outcome 'known' isn't a plain failure: it carries the existing employee. One who has
    // left can be reactivated, while an active one is refused as a duplicate.
    if (addition.is !== 'known') return reasonFor(addition, notAdded).message;
    return addition.isFormer
      ? this.reactivateMinion(addition.employee)
      : 'Sorry but this employee is already an active account and cannot be duplicated.';
  }

  /** Returns only the fields of the form, so that the rest of the employee's record doesn't change. */
  private entered() {
    // Takes the place and phone fields out, which leaves fullName and email in details. The place
    // fields that suit the kind of user are then put back, and the phone goes through recordOf,
    // whose result is spread last and so wins where names coincide.
    const { zip, region, hub, phone, ...details } = this.employeeForm().value();
    return {
      ...details,
      ...(this.isOrganization ? { region, hub } : { zip }),
      ...recordOf({ ...details, phone }),
    };
  }

  /**
   * Gives both ids or nothing, so a half-chosen workplace is never sent. The test is for truthy
   * values, so an id of 0 would count as not chosen.
   */
  private workplace(): Workplace | undefined {
    const { region, hub } = this.employeeForm().value();
    return region && hub ? { regionId: region, hubId: hub } : undefined;
  }

  private async reactivateMinion(former: Minion): Promise<string> {
    // The attempt to add may outlast the dialog; without this check, the question would still pop
    // up after the user has closed it.
    if (this.destroyRef.destroyed) return '';
    const question = {
      header: 'Reactivate Employee',
      message1:
        'This looks like an employee that is no longer active, would you like to reactivate this employee?',
    };
    const buttons = { primary: 'Reactivate', secondary: 'Cancel' };
    const isWanted = await openConfirmDialog(this.modal, question, buttons, { autoFocus: 'button.accent' });
    // Nothing is sent unless the user agrees. A refusal makes the outcome falsy, which the next
    // line turns into the empty text, just like a successful reactivation.
    const outcome = isWanted && (await this.changes.reactivate(former));
    return !outcome || outcome.is === 'done' ? '' : reasonFor(outcome, notAdded).message;
  }
}
