import { Component, inject, input, output } from '@angular/core';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { questionSize } from '../../shared/dialogs/ask';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { VidadiModalDualButtonFooterComponent } from '../../shared/modal/vidadi-modal-dual-button-footer.component';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';

export interface Confirmation {
  /** The answer is recorded under this name. */
  readonly component?: string;
  readonly title?: string;
  readonly message?: string;
}

/** Asks before something is done to what a fleet has marked. Answers whether it was confirmed. */
export async function openConfirmationModal(
  modal: VidadiModalService,
  { component = '', title = '', message = '' }: Confirmation,
): Promise<boolean> {
  const isConfirmed = await openComponentDialog(modal, VidadiConfirmationModalComponent, {
    ...questionSize,
    title,
    inputs: { component, message },
    closeOn: ({ answered }) => [answered],
    autoFocus: 'button.accent',
  });
  return isConfirmed === true;
}

@Component({
  selector: 'app-vidadi-confirmation-modal',
  imports: [VidadiModalDualButtonFooterComponent],
  template: `
    <p class="message notice notice-error">{{ message() }}</p>
    <app-vidadi-modal-dual-button-footer
      secondaryButtonText="Cancel"
      primaryButtonText="Confirm"
      (secondaryButtonClick)="answer(false)"
      (primaryButtonClick)="answer(true)"
    />
  `,
  styles: `
    .message {
      white-space: pre-line;
    }
  `,
})
export class VidadiConfirmationModalComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly component = input('');
  readonly message = input('');
  readonly answered = output<boolean>();

  protected answer(isConfirmed: boolean): void {
    const { CLICK_WARNING_OK, CLICK_WARNING_CANCEL } = USER_EVENT_TYPE;
    const choice = isConfirmed ? CLICK_WARNING_OK : CLICK_WARNING_CANCEL;
    this.eventTrackingService.trackClickEvent(this.component(), 'click', choice);
    this.answered.emit(isConfirmed);
  }
}
