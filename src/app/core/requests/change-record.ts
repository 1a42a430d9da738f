import type { Observable } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { ApiResponse } from './api-response';
import { isSettled, replyOf } from './reply-of';

interface Exchange<Entry extends object, Answer extends ApiResponse> {
  /** The record as it is now, or nothing when it can't be had. */
  readonly load: () => Promise<Entry | null | undefined>;
  readonly send: (changed: Entry) => Observable<Answer>;
}

/**
 * Sends changes upon a record as it is now, for the backend takes records whole: what others have changed since a page
 * loaded it stays. Where the reply leaves it open, the record tells whether the changes were made. Answers the reply,
 * with the record as it was sent.
 */
export async function changeRecord<Entry extends object, Answer extends ApiResponse>(
  { load, send }: Exchange<Entry, Answer>,
  changes: Partial<Entry>,
): Promise<Partial<Answer> & { readonly record?: Entry }> {
  const current = await load();
  if (!current) return {};
  const record = { ...current, ...changes };
  const reply = await replyOf(send(record));
  if (isSettled(reply.responseCode)) return { ...reply, record };

  const fields = Object.keys(changes) as (keyof Entry)[];
  // The backend may still be at it when the connection breaks.
  for (const pause of [0, 2_000]) {
    await new Promise((resolve) => setTimeout(resolve, pause));
    const now = await load();
    const isMade = now && fields.every((field) => (now[field] ?? '') === (changes[field] ?? ''));
    if (isMade) return { ...reply, responseCode: RESPONSE_CODE.SUCCESS, record };
  }
  return reply;
}
