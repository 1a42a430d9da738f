import { from, map, Observable, switchMap } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { ApiResponse } from './api-response';
import type { Errands } from './errands';
import { RequestFailure } from './http-failure';
import { fingerprint } from './sent-errands';

interface Exchange<Entry extends object, Answer extends ApiResponse> {
  /** As in "save vehicle 12". */
  readonly subject: string;
  readonly isOneOfMany?: boolean;
  /** The record as it is now, or nothing when it can't be had. */
  readonly load: () => Promise<Entry | null | undefined>;
  readonly send: (changed: Entry) => Observable<Answer>;
}

/** What fields hold, by their names. */
type Marks = Readonly<Record<string, string | undefined>>;

type Changed<Answer, Entry> = Answer & { readonly record?: Entry };

/**
 * Sends changes upon a record as it is now, for the backend takes records whole: what others have changed since a page
 * loaded it stays. Answers the reply, with the record as it was sent.
 */
export async function changeRecord<Entry extends object, Answer extends ApiResponse>(
  errands: Errands,
  { subject, isOneOfMany, load, send }: Exchange<Entry, Answer>,
  changes: Partial<Entry>,
): Promise<Partial<Changed<Answer, Entry>>> {
  const sendUponCurrent = (current: Entry | null | undefined) => {
    if (!current) throw new RequestFailure('The record can not be had.');
    const record = { ...current, ...changes };
    return send(record).pipe(map((reply) => ({ ...reply, record })));
  };
  const find = async (marks: Marks) => {
    const record = await load();
    if (!record) return {};
    const now = marksOf(record);
    const isMade = Object.entries(marks).every(([field, mark]) => (now[field] ?? markOf(undefined)) === mark);
    const done = { responseCode: RESPONSE_CODE.SUCCESS, record };
    return isMade ? (done as Partial<ApiResponse> as Partial<Changed<Answer, Entry>>) : null;
  };
  const marks = marksOf(changes);
  const reply = await errands.run<Changed<Answer, Entry>, Marks>({
    subject,
    isOneOfMany,
    wish: marks,
    place: 'what is saved',
    send: () => from(load()).pipe(switchMap(sendUponCurrent)),
    find: ({ wish }) => find(wish),
  });
  return reply.responseCode === RESPONSE_CODE.PARTIAL_SUCCESS ? ((await find(marks)) ?? reply) : reply;
}

const markOf = (value: unknown) => fingerprint(JSON.stringify(value ?? ''), 4);
const marksOf = (record: object): Marks =>
  Object.fromEntries(Object.entries(record).map(([field, value]) => [field, markOf(value)]));
