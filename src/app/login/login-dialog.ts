import { openComponentDialog } from '../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';

/** Lets a customer sign in without leaving the page. Answers whether that happened. */
export async function openLoginDialog(modal: VidadiModalService): Promise<boolean> {
  const { LoginComponent } = await import('./login-form/login.component');
  let isSignedIn = false;
  await openComponentDialog(modal, LoginComponent, {
    title: 'Login',
    closeOn: ({ success, clickSignUp }) => {
      success.subscribe(() => (isSignedIn = true));
      return [success, clickSignUp];
    },
  });
  return isSignedIn;
}
