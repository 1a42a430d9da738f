import type { ApiResponse } from './api-response';
import type { AskOnce, Wish } from './ask-once';
import type { Call } from './call';
import { done, failed, Outcome } from './outcome';

/** What `saveChanges` needs in order to change some fields of a record: how to load the record, and how to send it. */
interface Exchange<Entry extends object> extends Pick<Wish<unknown>, 'what' | 'place' | 'record'> {
  /** Returns the record as it is now, or nothing if it could not be loaded. */
  readonly load: () => Promise<Entry | null | undefined>;
  /** Whether somebody has removed the record since the page loaded it. It is then not sent, which could restore it. */
  readonly isRemoved?: (now: Entry) => boolean;
  readonly send: (changed: Entry) => Call<ApiResponse & { readonly fetchDate?: string }>;
}

interface Saved<Entry> {
  readonly record: Entry;
  readonly fetchDate?: string;
}

/**
 * Saves changed fields of a record. The backend takes only whole records, so the changes are sent with the record as it
 * is now: what others have changed since the page loaded it stays. If the changes depend on the present record, pass a
 * function. Returns the record as it was sent.
 */
export function saveChanges<Entry extends object>(
  askOnce: AskOnce,
  { load, isRemoved, send, ...exchange }: Exchange<Entry>,
  changes: Partial<Entry> | ((now: Entry) => Partial<Entry>),
): Promise<Outcome<Saved<Entry>>> {
  let current: Entry | null | undefined;
  const changesOf = (now: Entry) => (typeof changes === 'function' ? changes(now) : changes);
  return askOnce.ask<Saved<Entry>>({
    ...exchange,
    before: async () => {
      current = await load();
      if (!current) return failed();
      return isRemoved?.(current) ? { is: 'outdated', now: 'deleted' } : null;
    },
    send: () => {
      const record = { ...current, ...(current && changesOf(current)) } as Entry;
      return send(record).map((reply) => ({ ...reply, record }));
    },
    look: async () => {
      const record = await load();
      if (!record) return null;
      return hasAll(record, changesOf(record)) ? done({ record }) : failed();
    },
  });
}

/** The backend has some numbers as texts. */
function textOf(value: unknown): string {
  const present = value ?? '';
  return typeof present === 'object' ? JSON.stringify(present) : String(present);
}

export const hasAll = <Entry extends object>(record: Entry, changes: Partial<Entry>) =>
  (Object.keys(changes) as (keyof Entry)[]).every(
    (field) => textOf(record[field]) === textOf(changes[field]),
  );
