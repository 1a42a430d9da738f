import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { SETTINGS } from '../../core/settings';
import { PhoneShell } from '../../platform/phone-shell/phone-shell';

/** Settles the client in the phone app around it. */
export function joinPhoneApp(): void {
  if (!inject(SETTINGS).app) return;
  const phoneShell = inject(PhoneShell);
  const router = inject(Router);
  phoneShell.hideSplashScreen();
  phoneShell.adjustKeyboard();
  phoneShell.onDeepLink((path) => void router.navigateByUrl(path));
}
