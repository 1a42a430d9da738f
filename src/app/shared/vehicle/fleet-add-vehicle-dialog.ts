import { inputBinding } from '@angular/core';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { firstValueFrom } from 'rxjs';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { VidadiModalDualButtonFooterComponent } from '../modal/vidadi-modal-dual-button-footer.component';
import { VidadiModalHeaderComponent } from '../modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { FleetAddVehicleComponent } from './fleet-add-vehicle.component';

/**
 * Lets a fleet add a vehicle. The fleet's master can give it to one of the `minions`. Returns the new vehicle, or null.
 * If there is one, the caller has to load the user's record again.
 */
export async function openFleetAddVehicleDialog(
  modal: VidadiModalService,
  minions: readonly UserData[],
): Promise<Vehicle | null> {
  const dialog = modal.open(
    FleetAddVehicleComponent,
    VidadiModalHeaderComponent,
    VidadiModalDualButtonFooterComponent,
    { bindings: [inputBinding('minions', () => minions)] },
  );
  const { header, content, footer } = dialog.componentInstance;
  header.icon.set(faCar);
  header.title.set('Add Vehicle');
  footer.secondaryButtonText.set('Back');
  footer.primaryButtonText.set('Add vehicle');
  footer.primaryButtonDisabled.set(() => !content.isReady());

  const save = async () => {
    if (await content.save()) return dialog.close();
    if (content.added()) footer.primaryButtonText.set('Assign vehicle');
  };
  footer.primaryButtonClick.subscribe(() => void save());
  content.submitted.subscribe(() => void save());
  footer.secondaryButtonClick.subscribe(() => dialog.close());
  await firstValueFrom(dialog.afterClosed());
  return content.added();
}
