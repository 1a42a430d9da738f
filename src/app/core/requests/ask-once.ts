import { Location } from '@angular/common';
import { computed, inject, Service, signal } from '@angular/core';
import { firstValueFrom, map, Observable, race, skipWhile, Subject } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import { AuthService } from '../session/auth.service';
import { withPatience } from '../../platform/patience';
import { UtilitiesService } from '../utilities/utilities.service';
import type { ApiResponse } from './api-response';
import { Call, LONGEST_REQUEST } from './call';
import { codeOf, done, failed, Outcome } from './outcome';
import { replyOf } from './reply-of';

// How long `AskOnce` waits for the result of a request that must never be carried out twice, in milliseconds

/** How long people wait, at most, to hear what became of their request. */
export const REPORT_WITHIN = 30_000;
/** One answer of the backend may take this long, however long the answers before it have taken. */
export const ANSWER_WITHIN = 22_000;
/** A search after a reload lasts at least this long, however long ago the request was sent. */
const SHORTEST_SEARCH = 10_000;
/** If no reply has come after this time, `AskOnce` looks at the backend's records. The reply may still come. */
const USUAL_REPLY = 10_000;
/** After this time a message says what takes so long. It leaves a slow phone time for an ordinary reply. */
const USUAL_WAIT = 8_000;
/** The same for a search after a reload: no page shows yet what people wait for. */
const UNEXPLAINED_WAIT = 1_000;
/** The pause between two looks at the backend's records. */
const PAUSE = 2_000;

/** HTTP statuses after which the backend may still carry out the request; 0 stands for a lost connection. */
const MAY_STILL_COME = [0, 408, 502, 503, 504];

/** How to find out what became of a request. */
interface Traces<Answer> {
  /**
   * What was sent, as the messages name it: "your new card". It has to fit into "whether your new card has reached us".
   */
  readonly what: string;
  /** Where people can look for it, such as "your payment methods". Missing for people who cannot look there yet. */
  readonly place?: string;
  /**
   * Looks for the result in the backend's records. Returns `failed` if it isn't there, and null if the records could
   * not be loaded. Until `isOver`, the backend may still be working on the request, so a partial result decides nothing
   * yet. Missing for a request that does no harm when it is sent again.
   */
  readonly look?: (isOver: boolean) => Promise<Outcome<Answer> | null>;
  /** The request is about money or an appointment, so `look` is called until the time is up, and not only once. */
  readonly isCostly?: boolean;
}

/** A request that must never be carried out twice. */
export interface Wish<Answer> extends Traces<Answer> {
  /** The record that the request changes, such as "job 12". Changes of one record are sent one after the other. */
  readonly record?: string;
  /**
   * Loads what is needed first. Returns null if the request has to be sent, or the outcome if there is nothing to send.
   */
  readonly before?: () => Promise<Outcome<Answer> | null>;
  /**
   * The one request that must not be cut off; others belong into `before`. A partial success (101) doesn't say what
   * became of it. If it does for this path, translate it here.
   */
  readonly send: () => Call<Answer & ApiResponse>;
}

interface Removal extends Pick<Wish<object>, 'what' | 'place' | 'record' | 'send' | 'isCostly'> {
  /** Returns null if that can't be found out. */
  readonly isGone: () => Promise<boolean | null>;
}

/** A reply that doesn't say what became of the request. If `isOver`, the backend is no longer working on it. */
interface OpenReply {
  readonly is: 'open';
  readonly isOver: boolean;
  readonly code: number;
}

const STORED = 'openRequests';

/** For each record, when a request was sent that changes it. */
type SendingTimes = Readonly<Record<string, number | undefined>>;

/** Returns whether the backend can't be working on a request any more. A clock that was set back makes nobody wait. */
export const isSurelyOver = (sentAt: number): boolean => Math.abs(Date.now() - sentAt) > LONGEST_REQUEST;

/**
 * Sends a request that must never be carried out twice. If the reply is lost or late, `AskOnce` finds out from the
 * backend's records what became of the request. It stores only when it has sent a costly request.
 */
@Service()
export class AskOnce {
  private readonly authService = inject(AuthService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly location = inject(Location);
  private readonly lastOf = new Map<string, Promise<unknown>>();
  private readonly underWay = new Set<Promise<unknown>>();
  /** When the backend last answered a request that was sent here. */
  private lastAnswerAt = 0;

  private readonly waiting = signal<readonly string[]>([]);
  /** Says what takes so long, once people have been waiting for a while. */
  readonly waitingMessage = computed(() => this.waiting().at(0));

  private readonly unheard = new Subject<string>();
  /** What became of requests whose page has been left, so that it cannot show the result. */
  readonly unheardMessages: Observable<string> = this.unheard.asObservable();

  async ask<Answer>(wish: Wish<Answer>): Promise<Outcome<Answer>> {
    const path = this.path();
    const isVisitor = !this.authService.loggedIn();
    const stillOpen = this.authService.watchSession();
    const askedAt = performance.now();
    const turn = this.inTurn(wish.record, async () => {
      const outcome = await this.sendAndSettle(wish, askedAt);
      if (outcome.is === 'outdated' || codeOf(outcome)) this.lastAnswerAt = performance.now();
      return outcome;
    });
    // A user who signs out reads the result at once, so that the next user of the device doesn't have to wait for it.
    const signOut = this.authService.userChanges.pipe(
      skipWhile(() => isVisitor),
      map(() => unknown(wish)),
    );
    const outcome = await this.explained(
      `Confirming ${wish.what} is taking longer than usual. Please wait a moment.`,
      USUAL_WAIT,
      firstValueFrom(race(turn, signOut)),
    );
    const hasLeftPage = this.path() !== path || !(isVisitor || stillOpen());
    if (hasLeftPage && outcome.is !== 'done')
      this.unheard.next(outcome.is === 'unknown' ? outcome.message : notDone(wish.what));
    return outcome;
  }

  /** Removes something. If somebody else has removed it already, that counts as done. */
  async remove({ isGone, ...wish }: Removal): Promise<Outcome> {
    const look = async () => {
      const gone = await isGone();
      if (gone === null) return null;
      return gone ? done({}) : failed();
    };
    const outcome = await this.ask({ ...wish, look });
    const isRefused = outcome.is === 'failed' && outcome.code > 0;
    return isRefused && (await withPatience(isGone())) ? done({}) : outcome;
  }

  /**
   * Finds out what became of a costly request that was sent before a reload. The backend may still be working on it.
   */
  find<Answer>(wish: Traces<Answer>, sentAt: number): Promise<Outcome<Answer>> {
    const open = { is: 'open', isOver: isSurelyOver(sentAt), code: 0 } as const;
    const age = Math.abs(Date.now() - sentAt);
    const end = performance.now() + Math.max(REPORT_WITHIN - age, SHORTEST_SEARCH);
    return this.explained(
      `We are checking whether ${wish.what} has reached us. Please wait a moment.`,
      UNEXPLAINED_WAIT,
      this.settle({ ...wish, isCostly: true }, Promise.resolve(open), end),
    );
  }

  /** Waits for all requests that are under way. Returns whether there were any. */
  async settled(): Promise<boolean> {
    const isAny = this.underWay.size > 0;
    while (this.underWay.size > 0) {
      await Promise.all(this.underWay);
      // One press may start several requests, one after the other.
      await new Promise((resolve) => setTimeout(resolve));
    }
    return isAny;
  }

  private async explained<Result>(message: string, after: number, work: Promise<Result>): Promise<Result> {
    const timer = setTimeout(() => this.waiting.update((all) => [...all, message]), after);
    this.underWay.add(work);
    try {
      return await work;
    } finally {
      clearTimeout(timer);
      this.underWay.delete(work);
      this.waiting.update((all) => (all.includes(message) ? all.toSpliced(all.indexOf(message), 1) : all));
    }
  }

  private async inTurn<Result>(record: string | undefined, run: () => Promise<Result>): Promise<Result> {
    if (!record) return run();
    const key = `${this.authService.getUserIdFromToken()} ${record}`;
    const former = this.lastOf.get(key) ?? Promise.resolve();
    const turn = former.then(run, run);
    this.lastOf.set(key, turn);
    return turn.finally(() => this.lastOf.get(key) === turn && this.lastOf.delete(key));
  }

  private async sendAndSettle<Answer>(wish: Wish<Answer>, askedAt: number): Promise<Outcome<Answer>> {
    // A change that waits for another one loses time only while the backend is silent.
    const start = Math.max(askedAt, this.lastAnswerAt);
    const timeToLook = start + ANSWER_WITHIN - performance.now();
    if (timeToLook <= 0) return failed();
    const stillOpen = this.authService.watchSession();
    if (wish.before) {
      const looked = this.readBefore(wish.before, wish.record).then((outcome) => ({ outcome }));
      const before = await withPatience(looked, timeToLook);
      if (!before || !stillOpen()) return failed();
      if (before.outcome) return before.outcome;
    }
    const noted = wish.isCostly && wish.record;
    if (noted) this.noteRequest(noted, Date.now());
    const reply = replyOf(wish.send().within(LONGEST_REQUEST)).then(judge);
    const end = Math.max(start + REPORT_WITHIN, performance.now() + ANSWER_WITHIN);
    const outcome = await this.settle(wish, reply, end);
    const isOver = reply.then((settled) => settled.is !== 'open' || settled.isOver);
    if (noted && (outcome.is !== 'unknown' || (await withPatience(isOver, 0)))) this.noteRequest(noted);
    return outcome;
  }

  /**
   * The backend may still be working on a request that was sent before a reload, or in another tab. Until it has ended,
   * this reads the record again and sends nothing.
   */
  private async readBefore<Answer>(
    before: () => Promise<Outcome<Answer> | null>,
    record = '',
  ): Promise<Outcome<Answer> | null> {
    let outcome = await before();
    while (!outcome && record in this.openRequests()) {
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
      outcome = await before();
    }
    return outcome;
  }

  /** The costly requests that the backend may still be working on. */
  private openRequests(): SendingTimes {
    const all = this.utilitiesService.getRecord<SendingTimes>(STORED) ?? {};
    const isOpen = ([, sentAt = 0]: readonly [string, number?]) =>
      Math.abs(Date.now() - sentAt) < ANSWER_WITHIN;
    return Object.fromEntries(Object.entries(all).filter(isOpen));
  }

  private noteRequest(record: string, sentAt?: number): void {
    this.utilitiesService.setRecord(STORED, { ...this.openRequests(), [record]: sentAt });
  }

  /**
   * Returns what the reply says. If the reply is lost or late, the backend's records say what became of the request.
   */
  private async settle<Answer>(
    wish: Traces<Answer>,
    reply: Promise<Outcome<Answer> | OpenReply>,
    end: number,
  ): Promise<Outcome<Answer>> {
    const timeLeft = () => end - performance.now();
    const stillOpen = this.authService.watchSession();
    let settled = await withPatience(reply, USUAL_REPLY);
    while (!settled || settled.is === 'open') {
      if (!stillOpen()) return unknown(wish);
      const looked = wish.look?.(!!settled?.isOver) ?? Promise.resolve(failed());
      // A reply that arrives meanwhile says more than the records.
      const found = await withPatience(
        settled ? looked : Promise.race([looked, reply.then(() => null)]),
        timeLeft(),
      );
      if (found && found.is !== 'failed') return found;
      if (settled && (settled.isOver || !wish.isCostly))
        return found ? failed(settled.code) : unknown(wish, settled.code);
      if (timeLeft() <= 0) return unknown(wish, settled?.code);
      const pause = Math.min(wish.isCostly ? PAUSE : REPORT_WITHIN, timeLeft());
      if (settled) await new Promise((resolve) => setTimeout(resolve, pause));
      else settled = await withPatience(reply, pause);
    }
    return settled;
  }

  private path(): string {
    return this.location.path().split('?')[0];
  }
}

function judge<Answer>(reply: Partial<Answer & ApiResponse>): Outcome<Answer> | OpenReply {
  const { responseCode: code = 0, message, httpStatus } = reply;
  if (code === RESPONSE_CODE.SUCCESS) return done(reply as Answer);
  if (code === RESPONSE_CODE.PAYMENTERROR_PENDING) return { is: 'open', isOver: false, code };
  if (code && code !== RESPONSE_CODE.PARTIAL_SUCCESS) return failed(code, message);
  const mayCome = httpStatus !== undefined && MAY_STILL_COME.includes(httpStatus);
  if (httpStatus && httpStatus >= 400 && httpStatus < 500 && !mayCome) return failed();
  return { is: 'open', isOver: !mayCome, code };
}

export const unknown = ({ what, place }: Pick<Wish<unknown>, 'what' | 'place'>, code = 0) =>
  ({ is: 'unknown', code, message: notKnownYet(what, place) }) as const;

const notKnownYet = (what: string, place?: string): string =>
  `We don't know yet whether ${what} has reached us. ` +
  (place ? `Please look at ${place} before you try again.` : 'Please try again in a moment.');

const notDone = (what: string) =>
  `${what[0].toUpperCase()}${what.slice(1)} has not gone through. Please try again.`;
