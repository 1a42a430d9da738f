import { inputBinding } from '@angular/core';
import { faHouse } from '@fortawesome/free-solid-svg-icons/faHouse';
import { firstValueFrom } from 'rxjs';
import type { Location } from '../../core/records/location';
import { openErrorDialog } from '../dialogs/error-dialog';
import { VidadiModalDualButtonFooterComponent } from '../modal/vidadi-modal-dual-button-footer.component';
import { VidadiModalHeaderComponent } from '../modal/vidadi-modal-header.component';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { NewLocationComponent } from './new-location.component';

export interface NewLocationOptions {
  /** What the customer has entered before. */
  readonly data?: Location;
  readonly addText?: string;
  /** Each error has its own title. In the booking, all errors have the same title. */
  readonly ownHeaders?: boolean;
}

/** Lets a customer add a location without leaving the page. Returns the saved location, or null. */
export async function openNewLocationDialog(
  modal: VidadiModalService,
  { data = {}, addText = 'Add', ownHeaders = false }: NewLocationOptions = {},
): Promise<Location | null> {
  const dialog = modal.open(
    NewLocationComponent,
    VidadiModalHeaderComponent,
    VidadiModalDualButtonFooterComponent,
    { bindings: [inputBinding('data', () => data), inputBinding('coversPage', () => true)] },
  );
  const { header, content, footer } = dialog.componentInstance;
  header.icon.set(faHouse);
  header.title.set('New Location');
  footer.secondaryButtonText.set('Cancel');
  footer.primaryButtonText.set(addText);
  footer.primaryButtonDisabled.set(() => !content.isValid());

  footer.secondaryButtonClick.subscribe(() => dialog.close());
  const save = async () => {
    const outcome = await content.complete();
    if (outcome?.location) dialog.close(outcome.location);
    // What the customer has typed stays in the form, and can be corrected.
    const { header, message } = outcome?.error ?? {};
    if (message) await openErrorDialog(modal, { header: ownHeaders ? header : 'Error', message });
  };
  footer.primaryButtonClick.subscribe(() => void save());
  return ((await firstValueFrom(dialog.afterClosed())) as Location | undefined) ?? null;
}
