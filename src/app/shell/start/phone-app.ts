import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { Arrival } from '../../core/guards/query-params.guard';
import { AuthService } from '../../core/session/auth.service';
import { isPassedThrough } from '../../core/session/return-address';
import { SETTINGS } from '../../core/settings';
import { PhoneShell } from '../../platform/phone-shell/phone-shell';
import { followToken, withoutToken } from './link-token';

/** Settles the client in the phone app around it. */
export function joinPhoneApp(): void {
  if (!inject(SETTINGS).app) return;
  const phoneShell = inject(PhoneShell);
  const router = inject(Router);
  const authService = inject(AuthService);
  const arrival = inject(Arrival);

  /** Opens a link while the client may already be running, as if the client had been started with it. */
  async function followLink(address: string): Promise<void> {
    // If the link's page is already shown, it would stay with the former link, so it is left first.
    if (isPassedThrough(address) && pathOf(address) === pathOf(router.url))
      await router.navigateByUrl('/', { skipLocationChange: true });
    await followToken(authService, address);
    arrival.takenIn = false;
    await router.navigateByUrl(withoutToken(address), { onSameUrlNavigation: 'reload' });
  }

  phoneShell.hideSplashScreen();
  phoneShell.adjustKeyboard();
  phoneShell.keepSitesOutside();
  phoneShell.onDeepLink((address) => void followLink(address));
}

const pathOf = (address: string) => address.split('?')[0];
