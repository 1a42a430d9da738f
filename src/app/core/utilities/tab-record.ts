import { HOUR } from './dates';
import { consoleLog } from './log';

interface TabRecord<Content> {
  readonly keptAt: number;
  readonly content: Content;
}

/**
 * Stores a record for this browser tab, where it is found again after a reload; null removes it. Answers false if the
 * browser forbids it or has no room.
 */
export function storeInTab(key: string, content: object | null): boolean {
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
 * Returns what was stored before a reload, or before the browser discarded the page in the background. It is returned
 * only once, and not to a new visit, which begins with an address or a link, or after an hour.
 */
export function restoreFromTab<Content>(key: string): Content | null {
  try {
    const kept = JSON.parse(sessionStorage.getItem(key) ?? 'null') as TabRecord<Content> | null;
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
