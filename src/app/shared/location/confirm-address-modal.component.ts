import { Component, model } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { firstValueFrom } from 'rxjs';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { VidadiModalDualButtonFooterComponent } from '../modal/vidadi-modal-dual-button-footer.component';
import type { VidadiModalService } from '../modal/vidadi-modal.service';

/** Asks whether an address that the backend does not know is right all the same. */
export async function openConfirmAddressModal(
  modal: VidadiModalService,
  warning: ErrorRecord,
  backText = 'Try again',
): Promise<boolean> {
  const dialog = modal.open(ConfirmAddressModalComponent, null, VidadiModalDualButtonFooterComponent);
  const { content, footer } = dialog.componentInstance;
  content.warning.set(warning);
  footer.secondaryButtonText.set(backText);
  footer.primaryButtonText.set('Address is correct');
  footer.primaryButtonDisabled.set(() => !content.addressConfirmed());
  footer.secondaryButtonClick.subscribe(() => dialog.close(false));
  footer.primaryButtonClick.subscribe(() => dialog.close(true));
  return (await firstValueFrom(dialog.afterClosed())) === true;
}

@Component({
  selector: 'app-confirm-address-modal',
  imports: [ErrorComponent, MatCheckbox],
  template: `
    <app-error [error]="warning()" />
    <mat-checkbox [checked]="addressConfirmed()" (change)="addressConfirmed.set($event.checked)">
      I confirm this is a valid address.
    </mat-checkbox>
  `,
  host: { class: 'stack' },
})
export class ConfirmAddressModalComponent {
  readonly warning = model<ErrorRecord>({});
  readonly addressConfirmed = model(false);
}
