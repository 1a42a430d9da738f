import { openComponentDialog } from '../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';

/** Lets a customer sign in without leaving the page. Returns whether the customer has signed in. */
export async function openLoginDialog(modal: VidadiModalService): Promise<boolean> {
  const code = await modal.load(() => import('./login-form/login.component'));
  if (!code) return false;
  let isSignedIn = false;
  await openComponentDialog(modal, code.LoginComponent, {
    title: 'Login',
    closeOn: ({ success, clickSignUp }) => {
      success.subscribe(() => (isSignedIn = true));
      return [success, clickSignUp];
    },
  });
  return isSignedIn;
}
