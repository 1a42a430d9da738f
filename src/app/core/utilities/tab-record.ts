import { HOUR } from './dates';
import { consoleLog } from './log';

interface Kept<Content> {
  readonly keptAt: number;
  readonly content: Content;
}

/**
 * Keeps what a page holds for the same browser tab, where a reload finds it again; null forgets it. Answers false where
 * the browser forbids it or has no room for it.
 */
export function keepInTab(key: string, content: object | null): boolean {
  try {
    sessionStorage.removeItem(key);
    if (content) sessionStorage.setItem(key, JSON.stringify({ keptAt: Date.now(), content }));
    return true;
  } catch (error) {
    consoleLog(error);
    return false;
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
