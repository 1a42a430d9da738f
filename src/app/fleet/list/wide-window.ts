import { BreakpointObserver } from '@angular/cdk/layout';
import { inject, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { SCREEN_WIDTH } from '../../core/constants/display';

/**
 * Windows up to this width, in pixels, have no room for vehicles beside their services, or quotes beside their times.
 */
export const NARROW_FOR_BULK_WORK = 915;

/** Whether there is room for a table. Narrower windows show cards. Pass another limit for other content. */
export function isWideWindow(narrow: number = SCREEN_WIDTH.MIN_DESKTOP_WIDTH): Signal<boolean> {
  const state = inject(BreakpointObserver).observe(`(width > ${narrow}px)`);
  return toSignal(state.pipe(map(({ matches }) => matches)), { requireSync: true });
}
