/*
 * Opens a modal with the vehicle form and connects its header, content and footer. The primary
 * button and the form's own submission both run `next`, which advances the form and saves once it
 * yields a vehicle. Only a successful save closes the dialog with a result, and the function waits
 * for that closing to return the vehicle.
 */
import { inputBinding } from '@angular/core';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { firstValueFrom } from 'rxjs';
import type { Vehicle } from '../../core/records/vehicle';
import { Outcome, reasonFor } from '../../core/requests/outcome';
import { openErrorDialog } from '../dialogs/error-dialog';
import type { ErrorRecord } from '../errors/error-record';
import { VidadiModalDualButtonFooterComponent } from '../modal/vidadi-modal-dual-button-footer.component';
import { VidadiModalHeaderComponent } from '../modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { ChosenVehicle, NewVehicleV2Component } from './new-vehicle-v2.component';

export interface AddVehicleOptions {
  /** What is already known about the vehicle. */
  readonly data?: Vehicle;
  readonly intentToBookServices?: boolean;
  /** Hides the text that explains why a full description helps. */
  readonly hideInfoText?: boolean;
  /** The error if the vehicle could not be saved. */
  readonly failure?: ErrorRecord;
}

/**
 * Passed to `reasonFor` when the caller gives no `failure` of its own.
 */
const somethingWentWrong: ErrorRecord = {
  header: 'Error',
  message: 'Something went wrong. Please try again.',
};

/**
 * Lets a customer add a vehicle without leaving the page. The dialog stays open until `save` has saved the vehicle.
 * Returns the saved vehicle, or null.
 */
export async function openAddVehicleDialog(
  modal: VidadiModalService,
  save: (chosen: ChosenVehicle) => Promise<Outcome<Vehicle>>,
  {
    data = {},
    intentToBookServices = false,
    hideInfoText = false,
    failure = somethingWentWrong,
  }: AddVehicleOptions = {},
): Promise<Vehicle | null> {
  const dialog = modal.open(
    NewVehicleV2Component,
    VidadiModalHeaderComponent,
    VidadiModalDualButtonFooterComponent,
    {
      bindings: [
        inputBinding('data', () => data),
        inputBinding('intentToBookServices', () => intentToBookServices),
        inputBinding('hideInfoText', () => hideInfoText),
        inputBinding('showSpinner', () => true),
      ],
    },
  );
  const { header, content, footer } = dialog.componentInstance;
  header.icon.set(faCar);
  header.title.set('Add Vehicle');
  footer.secondaryButtonText.set('Back');
  footer.primaryButtonText.set(content.nextText());
  // A function rather than a value, so `busy` and `isRefused` can be read again later. The
  // button's text is a plain string and has to be set anew after each step.
  footer.primaryButtonDisabled.set(() => content.busy() || content.isRefused());

  // The form's `next` may finish without a vehicle, for example null. Then only the button's text
  // is refreshed, and nothing is saved.
  const next = async () => {
    const chosen = await content.next();
    footer.primaryButtonText.set(content.nextText());
    if (!chosen) return;
    // Keeps Escape and a click on the backdrop from closing the dialog during the save, which
    // would lose the saved vehicle as the result.
    dialog.disableClose = true;
    const outcome = await content.whileBusy(save(chosen));
    dialog.disableClose = false;
    // The answer passed to `close` is what `afterClosed` emits below. With another outcome the
    // error opens while this dialog and its entries remain, so the user can try again.
    if (outcome.is === 'done') return dialog.close(outcome.answer);
    await openErrorDialog(modal, reasonFor(outcome, failure));
  };
  footer.primaryButtonClick.subscribe(() => void next());
  content.submitted.subscribe(() => void next());
  // Back first asks the form to go back. If it returns false, the dialog closes without a result.
  footer.secondaryButtonClick.subscribe(() => {
    if (!content.back()) dialog.close();
    footer.primaryButtonText.set(content.nextText());
  });
  // `afterClosed` emits undefined if the dialog was closed without a result, and this becomes null
  // for the caller.
  return ((await firstValueFrom(dialog.afterClosed())) as Vehicle | undefined) ?? null;
}
