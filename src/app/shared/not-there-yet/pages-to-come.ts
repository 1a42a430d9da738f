import type { Routes } from '@angular/router';
import { authGuard } from '../../core/session/auth.guard';
import { NotThereYetComponent } from './not-there-yet.component';

/** Holds the addresses of pages that are still to be built. */
export const toCome = (...paths: readonly string[]): Routes =>
  paths.map((path) => ({ path, component: NotThereYetComponent }));

/** The same for pages that only signed-in users get to see. */
export const toComeSignedIn = (...paths: readonly string[]): Routes =>
  toCome(...paths).map((route) => ({ ...route, canActivate: [authGuard] }));
