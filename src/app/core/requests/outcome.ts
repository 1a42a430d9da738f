import { RESPONSE_CODE } from '../constants/response-code';

/** What something has become while a page still showed it as it was. */
export type OutdatedBy = 'appointment' | 'deleted' | 'changed';

/** What became of something that was asked for. */
export type Outcome<Answer = object> =
  | { readonly is: 'done'; readonly answer: Answer }
  /** It was not done, and may be asked for again. */
  | { readonly is: 'failed'; readonly code: number; readonly message?: string }
  /** Nobody can tell yet. The message is ready to show. */
  | { readonly is: 'unknown'; readonly code: number; readonly message: string }
  /** The page was old, and nothing was sent. What it was about has become this. */
  | { readonly is: 'outdated'; readonly now: OutdatedBy };

export const done = <Answer>(answer: Answer) => ({ is: 'done', answer }) as const;

/** The code is 0 when the backend has given none. */
export const failed = (code = 0, message?: string) => ({ is: 'failed', code, message }) as const;

/** For the log: the backend's code, if it has given one. */
export function codeOf(outcome: Outcome<unknown>): number | undefined {
  if (outcome.is === 'done') return RESPONSE_CODE.SUCCESS;
  return outcome.is === 'outdated' ? undefined : outcome.code || undefined;
}

/** Why something was not done; where nobody knows whether it was, that takes the place of any other reason. */
export const reasonFor = <Reason>(outcome: Outcome<unknown>, otherwise: Reason) =>
  outcome.is === 'unknown' ? { message: outcome.message } : otherwise;

/**
 * What a list says of something that was to be added: it is known by its id, as the one that was not there before.
 * Null when one of the lists can't be had.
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
