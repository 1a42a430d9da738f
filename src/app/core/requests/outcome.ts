import { RESPONSE_CODE } from '../constants/response-code';

/** What became of a request. */
export type Outcome<Answer = object> =
  | { readonly is: 'done'; readonly answer: Answer }
  /** The request was not carried out, and may be sent again. */
  | { readonly is: 'failed'; readonly code: number; readonly message?: string }
  /** Nobody knows yet whether the request was carried out. The message is ready to show. */
  | { readonly is: 'unknown'; readonly code: number; readonly message: string }
  /** The page was old, and nothing was sent. `now` says what has happened to the record. */
  | { readonly is: 'outdated'; readonly now: OutdatedBy };

/** What happened to a record while a page still showed its former state. */
export type OutdatedBy = 'appointment' | 'deleted' | 'changed';

export const done = <Answer>(answer: Answer) => ({ is: 'done', answer }) as const;

/** The code is 0 when the backend has given none. */
export const failed = (code = 0, message?: string) => ({ is: 'failed', code, message }) as const;

/** Returns the backend's code for the log, if there is one. */
export function codeOf(outcome: Outcome<unknown>): number | undefined {
  if (outcome.is === 'done') return RESPONSE_CODE.SUCCESS;
  return outcome.is === 'outdated' ? undefined : outcome.code || undefined;
}

/** Returns `otherwise`, or the outcome's own message if nobody knows what became of the request. */
export const reasonFor = <Reason>(outcome: Outcome<unknown>, otherwise: Reason) =>
  outcome.is === 'unknown' ? { message: outcome.message } : otherwise;

/**
 * Looks in a list for the record that a request has added: its id was not there before. Returns null if one of the
 * lists could not be loaded.
 */
export function findAdded<One extends { readonly id?: number }, Answer>(
  all: readonly One[] | null | undefined,
  former: readonly number[] | null,
  isMeant: (one: One) => boolean,
  answer: (one: One) => Answer,
): Outcome<Answer> | null {
  if (!all || !former) return null;
  const added = all.findLast((one) => isMeant(one) && !former.includes(one.id ?? 0));
  return added ? done(answer(added)) : failed();
}
