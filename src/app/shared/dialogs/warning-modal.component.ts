/*
 * Asks a question in a dialog that leaves only through its own buttons or when it is closed from
 * code. The function passes the warning in as dialog data, and the component reads it, records the
 * choice and closes with a boolean. The caller waits for that value, so it can act directly on the
 * result.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogContent, MatDialogRef } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { VidadiModalDualButtonFooterComponent } from '../modal/vidadi-modal-dual-button-footer.component';
import type { VidadiModalService } from '../modal/vidadi-modal.service';

export interface Warning {
  readonly title?: string;
  /** The question. */
  readonly warningMessage: string;
  /** What the question is about: an address, a card, a vehicle. */
  readonly warningContent?: string;
  /**
   * The button says "Confirm" if this is missing.
   */
  readonly confirmText?: string;
  /** Something that should be done first. It closes the dialog without a confirmation. */
  readonly before?: { readonly text: string; readonly choose: () => void } | undefined;
  /** The answer is recorded under this name. */
  readonly component?: string;
}

/**
 * The middle value applies between the two limits: a window 600px wide gives 78px, one of 390px
 * stays at 70px, and one of 1000px stops at 100px. The safe area is added on top. The same length
 * is the dialog's offset and is taken off its maximum height, so a long warning still ends within
 * the window.
 */
const distanceFromTop = 'calc(env(safe-area-inset-top) + clamp(70px, 13vw, 100px))';

/**
 * Asks before something happens that can't be undone, and records the answer. Returns whether the user has confirmed it.
 */
export async function openWarningModal(modal: VidadiModalService, data: Warning): Promise<boolean> {
  // The label must name an element that is rendered. The title's heading exists only if there is a
  // title, so otherwise the message names the dialog. With disableClose, neither Escape nor a
  // click on the backdrop closes it, so the user has to pick a button.
  const reference = modal.openWhole<WarningModalComponent, Warning, boolean>(WarningModalComponent, {
    data,
    role: 'alertdialog',
    ariaLabelledBy: data.title ? 'warning-title' : 'warning-message',
    autoFocus: 'button.accent',
    disableClose: true,
    width: '520px',
    maxHeight: `calc(100dvh - ${distanceFromTop})`,
    position: { top: distanceFromTop },
  });
  // A dialog that is closed without a value gives undefined, which counts as not confirmed.
  return (await firstValueFrom(reference.afterClosed())) ?? false;
}

@Component({
  selector: 'app-warning-modal',
  imports: [MatButton, MatDialogContent, VidadiModalDualButtonFooterComponent],
  template: `
    <mat-dialog-content>
      <div class="stack">
        @if (warning.title) {
          <h2 id="warning-title">{{ warning.title }}</h2>
        }
        <p id="warning-message" class="notice notice-error">
          <strong>{{ warning.warningMessage }}</strong>
        </p>
        @if (warning.warningContent) {
          <p class="card">{{ warning.warningContent }}</p>
        }
        @if (warning.before; as before) {
          <button matButton="outlined" type="button" (click)="before.choose(); answer(false)">
            {{ before.text }}
          </button>
        }
      </div>
    </mat-dialog-content>
    <app-vidadi-modal-dual-button-footer
      secondaryButtonText="Cancel"
      [primaryButtonText]="warning.confirmText ?? 'Confirm'"
      (secondaryButtonClick)="answer(false)"
      (primaryButtonClick)="answer(true)"
    />
  `,
  styles: `
    .card {
      background: var(--mat-sys-surface-container-low);
      color: var(--mat-sys-on-surface);
    }
  `,
})
export class WarningModalComponent {
  private readonly dialogRef = inject<MatDialogRef<WarningModalComponent, boolean>>(MatDialogRef);
  private readonly eventTrackingService = inject(EventTrackingService);
  protected readonly warning = inject<Warning>(MAT_DIALOG_DATA);

  /**
   * Each button ends here. The optional button calls its own choose first and then answers false,
   * so it is recorded as a cancel, just like the Cancel button. The click is tracked before the
   * dialog closes.
   */
  protected answer(confirmed: boolean): void {
    const choice = confirmed ? USER_EVENT_TYPE.CLICK_WARNING_OK : USER_EVENT_TYPE.CLICK_WARNING_CANCEL;
    this.eventTrackingService.trackClickEvent(this.warning.component ?? 'warning-modal', 'click', choice);
    this.dialogRef.close(confirmed);
  }
}
