import { HOUR } from './dates';
import { consoleLog } from '../../platform/log';

interface TabRecord<Content> {
  readonly keptAt: number;
  readonly content: Content;
}

/**
 * Stores a record for this browser tab, so that it is there after a reload; null removes it. Returns false if the
 * browser forbids this or has no room.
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
 * Returns what was stored before a reload, or before the browser discarded the page in the background. It does so only
 * once, for an hour at most, and not if the client was opened anew with an address or a link.
 */
export function restoreFromTab<Content>(key: string): Content | null {
  try {
    const stored = JSON.parse(sessionStorage.getItem(key) ?? 'null') as TabRecord<Content> | null;
    sessionStorage.removeItem(key);
    const [start] = performance.getEntriesByType('navigation');
    const goesOn =
      (start as PerformanceNavigationTiming | undefined)?.type !== 'navigate' &&
      !!stored &&
      Date.now() - stored.keptAt < HOUR;
    return goesOn ? stored.content : null;
  } catch (error) {
    consoleLog(error);
    return null;
  }
}

/** Lets `clear` empty the tab's storage except for the records of users and visitors who are expected back. */
export function keepRecords(clear: () => void): void {
  const records = personalRecords();
  clear();
  for (const { key, text } of records) sessionStorage.setItem(key, text);
}

/** Removes what is stored in this tab for a user who has signed out. A visitor's records stay. */
export function removeUsersRecords(): void {
  for (const { key, userId } of personalRecords()) if (userId) sessionStorage.removeItem(key);
}

/** Records that belong to somebody have a `userId`, which is 0 for a visitor. */
function personalRecords() {
  try {
    const all = Object.entries(sessionStorage as unknown as Readonly<Record<string, string>>);
    return all.flatMap(([key, text]) => {
      if (!text.startsWith('{"keptAt":')) return [];
      const { content } = JSON.parse(text) as TabRecord<{ readonly userId?: number | null }>;
      return 'userId' in content ? { key, text, userId: content.userId } : [];
    });
  } catch (error) {
    consoleLog(error);
    return [];
  }
}
