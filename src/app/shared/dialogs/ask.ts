import type { Type } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { VidadiModalDualButtonFooterComponent } from '../modal/vidadi-modal-dual-button-footer.component';
import { VidadiModalFooterComponent } from '../modal/vidadi-modal-footer.component';
import type { VidadiModalConfig, VidadiModalService } from '../modal/vidadi-modal.service';

/** The labels of a dialog's buttons. A dialog without a secondary button only informs. */
export interface AnswerButtons {
  readonly primary: string;
  readonly secondary?: string;
}

/** The size of dialogs that ask a question. They don't fill the window, not even on phones. */
export const questionSize: VidadiModalConfig = {
  width: '440px',
  maxWidth: 'calc(100vw - 2 * var(--vidadi-space))',
  height: '',
  panelClass: [],
};

/**
 * Opens a dialog that either button closes. Returns true for the primary button, false for the secondary one, and
 * undefined if the user closed the dialog in another way.
 */
export async function ask<Content>(
  modal: VidadiModalService,
  contentType: Type<Content>,
  fill: (content: Content) => void,
  buttons: AnswerButtons,
  config?: VidadiModalConfig,
): Promise<boolean | undefined> {
  const footerType: Type<VidadiModalFooterComponent | VidadiModalDualButtonFooterComponent> =
    buttons.secondary ? VidadiModalDualButtonFooterComponent : VidadiModalFooterComponent;
  // The focus goes to a button, since the text may begin with a link, for instance to a telephone number.
  const dialog = modal.open(contentType, null, footerType, {
    ...questionSize,
    autoFocus: '.button-row button',
    ...config,
  });
  const { content, footer } = dialog.componentInstance;
  fill(content);

  if (footer instanceof VidadiModalFooterComponent) {
    footer.buttonText.set(buttons.primary);
    footer.buttonClick.subscribe(() => dialog.close(true));
  } else {
    footer.primaryButtonText.set(buttons.primary);
    footer.secondaryButtonText.set(buttons.secondary ?? '');
    footer.primaryButtonClick.subscribe(() => dialog.close(true));
    footer.secondaryButtonClick.subscribe(() => dialog.close(false));
  }
  return firstValueFrom(dialog.afterClosed());
}
