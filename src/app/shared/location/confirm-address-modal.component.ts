import { Component, model, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { firstValueFrom } from 'rxjs';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { VidadiModalDualButtonFooterComponent } from '../modal/vidadi-modal-dual-button-footer.component';
import type { VidadiModalService } from '../modal/vidadi-modal.service';

/** The texts of the question about an address that the backend doesn't know. */
export interface AddressQuestion {
  readonly warning: ErrorRecord;
  /** The label of the check box. */
  readonly statement?: string;
  readonly backText?: string;
  /** The button is enabled from the beginning. A press on it points out that the box is not ticked. */
  readonly alwaysEnabled?: boolean;
}

/** Asks whether an unknown address is correct. Returns whether the user has confirmed it. */
export async function openConfirmAddressModal(
  modal: VidadiModalService,
  question: AddressQuestion,
): Promise<boolean> {
  const dialog = modal.open(ConfirmAddressModalComponent, null, VidadiModalDualButtonFooterComponent);
  const { content, footer } = dialog.componentInstance;
  content.question.set(question);
  footer.secondaryButtonText.set(question.backText ?? 'Try again');
  footer.primaryButtonText.set('Address is correct');
  footer.primaryButtonDisabled.set(() => !question.alwaysEnabled && !content.addressConfirmed());
  footer.secondaryButtonClick.subscribe(() => dialog.close(false));
  footer.primaryButtonClick.subscribe(() => {
    if (content.confirm()) dialog.close(true);
  });
  return (await firstValueFrom(dialog.afterClosed())) === true;
}

@Component({
  selector: 'app-confirm-address-modal',
  imports: [ErrorComponent, MatCheckbox],
  template: `
    <app-error [error]="question().warning" />
    <div>
      <mat-checkbox
        [aria-describedby]="isMissing() ? 'address-unconfirmed' : ''"
        [class.missing]="isMissing()"
        [checked]="addressConfirmed()"
        (change)="addressConfirmed.set($event.checked); isMissing.set(false)"
      >
        {{ question().statement ?? 'I confirm this is a valid address.' }}
      </mat-checkbox>
      @if (isMissing()) {
        <p id="address-unconfirmed" class="field-error" role="alert">
          Please confirm that address is correct!
        </p>
      }
    </div>
  `,
  styles: `
    .missing {
      --mat-checkbox-unselected-icon-color: var(--mat-sys-error);
      --mat-checkbox-unselected-hover-icon-color: var(--mat-sys-error);
    }
  `,
  host: { class: 'stack' },
})
export class ConfirmAddressModalComponent {
  readonly question = model<AddressQuestion>({ warning: {} });
  readonly addressConfirmed = signal(false);
  protected readonly isMissing = signal(false);

  /** Returns whether the box is ticked. If it isn't, an error appears. */
  confirm(): boolean {
    this.isMissing.set(!this.addressConfirmed());
    return this.addressConfirmed();
  }
}
