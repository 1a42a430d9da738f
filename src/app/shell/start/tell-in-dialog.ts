import { inject, Injector } from '@angular/core';
import { consoleLog } from '../../core/utilities/log';

/** Shows a message until it is confirmed. The home page does without the code for dialogs. */
export function tellInDialog(): (header: string, message: string) => Promise<void> {
  const injector = inject(Injector);
  return async (header, message1) => {
    try {
      const [{ openConfirmDialog }, { VidadiModalService }] = await Promise.all([
        import('../../shared/dialogs/confirm-dialog-content.component'),
        import('../../shared/modal/vidadi-modal.service'),
      ]);
      await openConfirmDialog(injector.get(VidadiModalService), { header, message1 }, { primary: 'OK' });
    } catch (failure) {
      consoleLog(failure);
    }
  };
}
