/*
 * Shows a warning in a dialog and turns the user's choice into a single value: true, false or
 * 'before'. The opening function passes the texts to the component as inputs and waits for its
 * answered output, which closes the dialog. Confirm and Cancel pass through answer, which records
 * the click first, while the optional extra button emits directly and isn't recorded.
 */
import { Component, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { questionSize } from '../../shared/dialogs/ask';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { VidadiModalDualButtonFooterComponent } from '../../shared/modal/vidadi-modal-dual-button-footer.component';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';

/**
 * Every field may be left out and then becomes an empty text. With an empty "before", the extra
 * button isn't rendered.
 */
export interface Confirmation {
  /** The answer is recorded under this name. */
  readonly component?: string;
  readonly title?: string;
  /**
   * Line breaks in this text are kept on screen, because the message is styled with pre-line.
   */
  readonly message?: string;
  /** The label of a button for something that should be done first. */
  readonly before?: string;
}

/**
 * Asks for a confirmation before something is done to the selected entries. Answers whether it was confirmed, or that
 * the user prefers to do something else first.
 */
export async function openConfirmationModal(
  modal: VidadiModalService,
  { component = '', title = '', message = '', before = '' }: Confirmation,
): Promise<boolean | 'before'> {
  const answer = await openComponentDialog(modal, VidadiConfirmationModalComponent, {
    ...questionSize,
    title,
    inputs: { component, message, before },
    closeOn: ({ answered }) => [answered],
    autoFocus: 'button.accent',
  });
  // A dialog that ends without an answer counts as not confirmed. Both true and 'before' pass
  // through unchanged, so callers must compare with true instead of testing for a truthy value.
  return answer ?? false;
}

@Component({
  selector: 'app-vidadi-confirmation-modal',
  imports: [MatButton, VidadiModalDualButtonFooterComponent],
  template: `
    <p class="message notice notice-error">{{ message() }}</p>
    @if (before()) {
      <div class="button-row">
        <button matButton="outlined" type="button" (click)="answered.emit('before')">{{ before() }}</button>
      </div>
    }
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
  readonly before = input('');
  readonly answered = output<boolean | 'before'>();

  protected answer(isConfirmed: boolean): void {
    const { CLICK_WARNING_OK, CLICK_WARNING_CANCEL } = USER_EVENT_TYPE;
    const choice = isConfirmed ? CLICK_WARNING_OK : CLICK_WARNING_CANCEL;
    // Recorded before the emit, since emitting closes the dialog this component lives in.
    this.eventTrackingService.trackClickEvent(this.component(), 'click', choice);
    this.answered.emit(isConfirmed);
  }
}
