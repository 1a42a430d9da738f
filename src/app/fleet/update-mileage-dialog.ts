/*
 * Opens a dialog around the mileage component, whose code is loaded on demand, and connects the
 * footer's buttons to it. Vehicles and user go in through bindings. The entries go both ways, so
 * what was typed outlives the dialog in the caller's signal. Whatever a button passes to `close`
 * becomes the result.
 */
import { inputBinding, twoWayBinding, WritableSignal } from '@angular/core';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { firstValueFrom } from 'rxjs';
import { DIALOG_SIZE } from '../core/constants/display';
import { ORGANIZATION_TYPES } from '../core/constants/users';
import type { UserData } from '../core/records/user-data';
import type { Vehicle } from '../core/records/vehicle';
import { VidadiModalDualButtonFooterComponent } from '../shared/modal/vidadi-modal-dual-button-footer.component';
import { VidadiModalHeaderComponent } from '../shared/modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import type { MileageEntries } from './vehicles/mileage/update-mileage.component';
import type { VehicleUpdate } from './vehicles/vehicle-changes.service';

/**
 * Asks a fleet for the present mileage of vehicles before services are chosen for them. Returns the changes to save, or
 * nothing if the user went back.
 */
export async function openUpdateMileageDialog(
  modal: VidadiModalService,
  vehicles: readonly Vehicle[],
  user: UserData,
  entries: WritableSignal<MileageEntries>,
): Promise<readonly VehicleUpdate[] | undefined> {
  const code = await modal.load(() => import('./vehicles/mileage/update-mileage.component'));
  // Without the code there is nothing to open. The caller then gets the same result as after
  // "Back".
  if (!code) return undefined;
  const dialog = modal.open(
    code.UpdateMileageComponent,
    VidadiModalHeaderComponent,
    VidadiModalDualButtonFooterComponent,
    {
      width: DIALOG_SIZE.WIDTH.EXTRA_LARGE,
      bindings: [
        inputBinding('vehicles', () => vehicles),
        inputBinding('user', () => user),
        inputBinding('isFleet', () => !!user.fleet || user.orgType === ORGANIZATION_TYPES.FLEET),
        twoWayBinding('entries', entries),
      ],
    },
  );
  const { header, content, footer } = dialog.componentInstance;
  header.icon.set(faCar);
  header.title.set('Update Mileage');
  footer.secondaryButtonText.set('Back');
  footer.primaryButtonText.set('Confirm');
  // The footer gets a function, not its present result, since validity changes with the entries
  // and once the payer's rule is known.
  footer.primaryButtonDisabled.set(() => !content.isValid());
  footer.secondaryButtonClick.subscribe(() => dialog.close());
  // The updates are read at the moment of the press. They hold one item for each vehicle, with an
  // empty change where nothing was entered.
  footer.primaryButtonClick.subscribe(() => dialog.close(content.updates()));
  return firstValueFrom(dialog.afterClosed()) as Promise<readonly VehicleUpdate[] | undefined>;
}
