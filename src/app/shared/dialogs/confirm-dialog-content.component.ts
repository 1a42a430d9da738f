/*
 * Puts up to three texts into a dialog whose buttons and answer are handled by ask. The function
 * hands ask a callback that fills the component once it exists, and the component shows only the
 * texts that are present.
 */
import { Component, model } from '@angular/core';
import type { VidadiModalConfig, VidadiModalService } from '../modal/vidadi-modal.service';
import { AnswerButtons, ask } from './ask';

export interface WarningData {
  readonly header?: string;
  readonly message1?: string;
  /** Shown with its line breaks. */
  readonly message2?: string;
}

/** Asks whether to continue, or shows a message that the user has to confirm. */
export function openConfirmDialog(
  modal: VidadiModalService,
  warningData: WarningData,
  buttons: AnswerButtons,
  config?: VidadiModalConfig,
): Promise<boolean | undefined> {
  // Runs after the dialog has been opened, because ask needs the component's instance to fill it.
  const fill = (content: ConfirmDialogContentComponent) => content.warningData.set(warningData);
  return ask(modal, ConfirmDialogContentComponent, fill, buttons, config);
}

@Component({
  selector: 'app-confirm-dialog-content',
  template: `
    @if (warningData()?.header) {
      <p>
        <strong>{{ warningData()?.header }}</strong>
      </p>
    }
    @if (warningData()?.message1) {
      <p>{{ warningData()?.message1 }}</p>
    }
    @if (warningData()?.message2) {
      <p class="with-line-breaks">{{ warningData()?.message2 }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
      font-size: 1.25rem;
      line-height: 1.4;
    }

    p:last-child {
      margin-bottom: 0;
    }

    .with-line-breaks {
      white-space: pre-line;
    }
  `,
})
export class ConfirmDialogContentComponent {
  /**
   * Undefined until the callback has set it, which is why the template reads it with "?." and
   * shows nothing at first.
   */
  readonly warningData = model<WarningData>();
}
