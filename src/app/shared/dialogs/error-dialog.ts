import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import type { VidadiModalConfig, VidadiModalService } from '../modal/vidadi-modal.service';
import { AnswerButtons, ask } from './ask';

/** Shows an error over the page, or a question that is just as important. */
export function openErrorDialog(
  modal: VidadiModalService,
  error: ErrorRecord,
  buttons: AnswerButtons = { primary: 'OK' },
  config?: VidadiModalConfig,
): Promise<boolean | undefined> {
  const fill = (content: ErrorComponent) => content.error.set(error);
  return ask(modal, ErrorComponent, fill, buttons, config);
}
