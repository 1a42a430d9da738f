import { map, Observable } from 'rxjs';
import type { ApiResponse } from './api-response';
import type { AskOnce, Wish } from './ask-once';
import { done, failed, Outcome } from './outcome';

interface Exchange<Entry extends object> extends Pick<Wish<unknown>, 'what' | 'record'> {
  /** The record as it is now, or nothing when it can't be had. */
  readonly load: () => Promise<Entry | null | undefined>;
  readonly send: (changed: Entry) => Observable<ApiResponse & { readonly fetchDate?: string }>;
}

interface Saved<Entry> {
  readonly record: Entry;
  readonly fetchDate?: string;
}

/**
 * Sends changes upon a record as it is now, for the backend takes records whole: what others have changed since a page
 * loaded it stays. Answers the record as it was sent.
 */
export function saveChanges<Entry extends object>(
  askOnce: AskOnce,
  { load, send, ...exchange }: Exchange<Entry>,
  changes: Partial<Entry>,
): Promise<Outcome<Saved<Entry>>> {
  let current: Entry | null | undefined;
  return askOnce.ask<Saved<Entry>>({
    ...exchange,
    before: async () => {
      current = await load();
      return current ? null : failed();
    },
    send: () => {
      const record = { ...current, ...changes } as Entry;
      return send(record).pipe(map((reply) => ({ ...reply, record })));
    },
    look: async () => {
      const record = await load();
      if (!record) return null;
      return hasAll(record, changes) ? done({ record }) : failed();
    },
  });
}

const textOf = (value: unknown) => JSON.stringify(value ?? '');
export const hasAll = <Entry extends object>(record: Entry, changes: Partial<Entry>) =>
  (Object.keys(changes) as (keyof Entry)[]).every(
    (field) => textOf(record[field]) === textOf(changes[field]),
  );
