import { inject, Injector } from '@angular/core';
import { consoleLog } from '../../platform/log';

/**
 * Returns a function that shows a message until the user confirms it. The code for dialogs is loaded on first use,
 * because the home page doesn't need it.
 */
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
