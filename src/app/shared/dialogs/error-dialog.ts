import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import type { VidadiModalConfig, VidadiModalService } from '../modal/vidadi-modal.service';
import { AnswerButtons, ask } from './ask';

/** Shows over the page what went wrong. A second button can offer something to do about it. */
export function openErrorDialog(
  modal: VidadiModalService,
  error: ErrorRecord,
  buttons: AnswerButtons = { primary: 'OK' },
  config?: VidadiModalConfig,
): Promise<boolean | undefined> {
  const fill = (content: ErrorComponent) => content.error.set(error);
  return ask(modal, ErrorComponent, fill, buttons, config);
}
