import { HOUR } from './dates';
import { consoleLog } from '../../platform/log';

interface TabRecord<Content> {
  readonly keptAt: number;
  readonly content: Content;
}

/**
 * Stores a record for this browser tab, so that it is there after a reload; null removes it. Answers false if the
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
 * Answers what was stored before a reload, or before the browser discarded the page in the background. It does so only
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

/**
 * Signs out a user who is expected back. Records with a `userId` (0 for a visitor) stay in the tab: their readers compare
 * it with the user who has signed in.
 */
export function signOutForNow(signOut: () => void): void {
  const records = usersRecords();
  signOut();
  for (const [key, text] of records) sessionStorage.setItem(key, text);
}

function usersRecords(): readonly (readonly [key: string, text: string])[] {
  try {
    const all = Object.entries(sessionStorage as unknown as Readonly<Record<string, string>>);
    const records = all.filter(([, text]) => text.startsWith('{"keptAt":'));
    return records.filter(([, text]) => 'userId' in (JSON.parse(text) as TabRecord<object>).content);
  } catch (error) {
    consoleLog(error);
    return [];
  }
}
