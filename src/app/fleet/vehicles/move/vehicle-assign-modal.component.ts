/*
 * Asks for a destination in one of two ways: a region and hub if the user has an organization,
 * otherwise an employee from a list that is loaded at the start. `organizationId` decides which
 * rules apply, whether employees are loaded, and which shape the result has. Submitting the form
 * sends that result through `answered`, which ends the dialog and hands it to the caller of
 * `openVehicleAssignModal`.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import type { UserData } from '../../../core/records/user-data';
import { answerOf } from '../../../core/requests/reply-of';
import { UserService } from '../../../core/user/user.service';
import { questionSize } from '../../../shared/dialogs/ask';
import { openComponentDialog } from '../../../shared/dialogs/component-dialog';
import { ErrorsAfterSubmitDirective } from '../../../shared/forms/errors-after-submit.directive';
import { PlaceFieldsComponent, placeRules } from '../../../shared/forms/place-fields.component';
import type { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { contactDisplayName } from '../../../shared/pipes/contact-display-name.pipe';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import type { Destination } from '../vehicle-changes.service';

/**
 * Asks which employee or hub should get the vehicles. Returns nothing if the user has cancelled. `leaving` are the ids
 * of employees who can't be chosen.
 */
export function openVehicleAssignModal(
  modal: VidadiModalService,
  leaving: readonly number[],
): Promise<Destination | null | undefined> {
  return openComponentDialog(modal, VehicleAssignModalComponent, {
    ...questionSize,
    title: 'Move Vehicles to Hub',
    inputs: { leaving },
    // The value of this output becomes the result of the dialog, be it a destination or null.
    closeOn: ({ answered }) => [answered],
    autoFocus: 'button.accent',
  });
}

@Component({
  selector: 'app-vehicle-assign-modal',
  imports: [
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatLabel,
    MatOption,
    MatSelect,
    PlaceFieldsComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './vehicle-assign-modal.component.html',
})
export class VehicleAssignModalComponent {
  private readonly userService = inject(UserService);

  readonly leaving = input<readonly number[]>([]);
  /** Null if the user cancels. */
  readonly answered = output<Destination | null>();

  /**
   * Fields are initialized from top to bottom. `organizationId` and `users` read this signal while
   * the component is being created, so it has to stand above them.
   */
  private readonly user = this.userService.user;
  /**
   * 0 stands for no organization. It is read once, so the kind of question can't change while the
   * dialog is open.
   */
  protected readonly organizationId = this.user().organizationId ?? 0;

  /**
   * The two conditions exclude each other, so an empty `user` doesn't block somebody who has to
   * choose a hub.
   */
  protected readonly assignForm = form(
    signal({ region: null as number | null, hub: null as number | null, user: null as number | null }),
    (path) => {
      placeRules(path, () => this.organizationId > 0);
      required(path.user, { when: () => this.organizationId === 0 });
    },
    { submission: { action: async () => this.answered.emit(this.destination()) } },
  );
  /**
   * The user can be chosen too, and remains in the list if loading the others fails.
   */
  protected readonly users = signal<readonly UserData[]>([this.user()]);
  protected readonly isBusy = signal(false);

  protected readonly nameOf = contactDisplayName;

  constructor() {
    if (this.organizationId === 0) void this.getUserByOrg();
  }

  private async getUserByOrg(): Promise<void> {
    const { id, master, masterUserId } = this.user();
    this.isBusy.set(true);
    // A master with the id 4 sends 4, and so does an employee whose `masterUserId` is 4.
    const body = { masterUserId: master ? id : masterUserId };
    const reply = await answerOf(this.userService.findUsers(body, 'vehicle-assign-modal'));
    // The user is left out here because the new list puts them first, and they would appear twice.
    // For user 4, with 7 leaving and a reply of 4, 7 and 9, the list becomes 4 and 9.
    const others = reply?.users?.filter(
      (other) => other.id !== id && !this.leaving().includes(other.id ?? 0),
    );
    this.users.set([this.user(), ...(others ?? [])]);
    this.isBusy.set(false);
  }

  /**
   * An employee's destination has no `hubId`, which is how `VehicleAssignment` words its message.
   * A place has the `userId` 0.
   */
  private destination(): Destination {
    const { region, hub, user } = this.assignForm().value();
    if (!this.organizationId) return { userId: user ?? 0 };
    return { userId: 0, organizationId: this.organizationId, regionId: region ?? 0, hubId: hub ?? 0 };
  }
}
