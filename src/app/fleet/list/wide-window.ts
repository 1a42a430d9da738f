import { BreakpointObserver } from '@angular/cdk/layout';
import { inject, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { SCREEN_WIDTH } from '../../core/constants/display';

/** In pixels: up to here there is no room for vehicles and their services, or quotes and their times. */
export const NARROW_FOR_BULK_WORK = 915;

/** Whether there is room for a table. Otherwise a list is one of cards. Other things may need more or less. */
export function isWideWindow(narrow: number = SCREEN_WIDTH.MIN_DESKTOP_WIDTH): Signal<boolean> {
  const state = inject(BreakpointObserver).observe(`(width > ${narrow}px)`);
  return toSignal(state.pipe(map(({ matches }) => matches)), { requireSync: true });
}
