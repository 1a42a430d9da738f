import { HOUR } from './dates';
import { consoleLog } from './log';

interface Kept<Content> {
  readonly keptAt: number;
  readonly content: Content;
}

/** Keeps what a page holds for the same browser tab, where a reload finds it again; null forgets it. */
export function keepInTab(key: string, content: object | null): void {
  try {
    sessionStorage.removeItem(key);
    if (content) sessionStorage.setItem(key, JSON.stringify({ keptAt: Date.now(), content }));
  } catch (error) {
    // A browser that forbids it, or has no room left, begins anew after a reload.
    consoleLog(error);
  }
}

/**
 * What was kept before a reload, or before the browser dropped the page in the background. It is given out once, and
 * not to a new visit: that begins with an address or a link, or after an hour.
 */
export function takeFromTab<Content>(key: string): Content | null {
  try {
    const kept = JSON.parse(sessionStorage.getItem(key) ?? 'null') as Kept<Content> | null;
    sessionStorage.removeItem(key);
    const [start] = performance.getEntriesByType('navigation');
    const goesOn =
      (start as PerformanceNavigationTiming | undefined)?.type !== 'navigate' &&
      !!kept &&
      Date.now() - kept.keptAt < HOUR;
    return goesOn ? kept.content : null;
  } catch (error) {
    consoleLog(error);
    return null;
  }
}
