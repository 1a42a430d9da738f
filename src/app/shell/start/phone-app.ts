import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { Arrival } from '../../core/guards/query-params.guard';
import { AuthService } from '../../core/session/auth.service';
import { isPassedThrough } from '../../core/session/return-address';
import { SETTINGS } from '../../platform/settings';
import { PhoneShell } from '../../platform/phone-shell/phone-shell';
import { followToken, withoutToken } from './link-token';

/** Connects the client with the phone app around it. */
export function joinPhoneApp(): void {
  if (!inject(SETTINGS).app) return;
  const phoneShell = inject(PhoneShell);
  const router = inject(Router);
  const authService = inject(AuthService);
  const arrival = inject(Arrival);

  /** Opens a link while the client may already be running, as if the client had been started with it. */
  async function followLink(address: string): Promise<void> {
    await followToken(authService, address);
    // If the link leads to the open page, that would stay as it is, with old records. So the client leaves it first.
    const replaceUrl = isPassedThrough(router.url);
    await router.navigateByUrl('/', { skipLocationChange: true });
    arrival.isEvaluated = false;
    await router.navigateByUrl(withoutToken(address), { onSameUrlNavigation: 'reload', replaceUrl });
  }

  phoneShell.hideSplashScreen();
  phoneShell.adjustKeyboard();
  phoneShell.openSitesOutside();
  phoneShell.onDeepLink((address) => void followLink(address));
}
