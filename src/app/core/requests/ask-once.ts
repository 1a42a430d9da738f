import { Location } from '@angular/common';
import { computed, inject, Service, signal } from '@angular/core';
import { firstValueFrom, map, Observable, race, skipWhile, Subject } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import { AuthService } from '../session/auth.service';
import { withPatience } from '../utilities/patience';
import type { ApiResponse } from './api-response';
import { LONGEST_REQUEST, withLongestTime } from './base-request.service';
import { codeOf, done, failed, Outcome } from './outcome';
import { replyOf } from './reply-of';

/** From the press until people hear that no answer has come. This and all below in milliseconds. */
export const TELL_WITHIN = 30_000;
/** A single answer may take as long as this, however long the ones before it have taken. */
export const ANSWER_WITHIN = 22_000;
/** For finding what was sent before a reload, however long ago. */
const SHORTEST_SEARCH = 10_000;
/** After this the records are looked at, while the reply may still come. */
const USUAL_REPLY = 10_000;
/** The page shows by itself that it is busy. After this people are told what takes so long, but not on a slow phone. */
const USUAL_WAIT = 8_000;
/** After a reload no page shows yet what is being looked for. */
const UNEXPLAINED_WAIT = 1_000;
/** Between two looks. */
const PAUSE = 2_000;

/** What the backend's host answers while the backend itself may still be at it. */
const MAY_STILL_COME = [0, 408, 502, 503, 504];

/** How to find out whether something has happened. */
interface Traces<Answer> {
  /** As in "your new card": it may take its time to reach us. */
  readonly what: string;
  /** Where to look for it, as in "your payment methods"; none for who can't look yet. */
  readonly place?: string;
  /**
   * What the records say: `failed` when it isn't there, null when they can't be had. Until `isOver` the backend may
   * still be at it, so that a part of it says nothing yet. None for what does no harm when it is sent again.
   */
  readonly look?: (isOver: boolean) => Promise<Outcome<Answer> | null>;
  /** It costs money or a visit, so it is looked for until the time is up, and not only once. */
  readonly isCostly?: boolean;
}

/** Something that has to happen once. */
export interface Wish<Answer> extends Traces<Answer> {
  /** As in "job 12": changes of one record go one after the other. */
  readonly record?: string;
  /** Whatever has to be loaded first. Answers null to have it sent, or why there is nothing to send. */
  readonly before?: () => Promise<Outcome<Answer> | null>;
  /** A partial success (101) leaves open what became of it. Where it means something else, translate it here. */
  readonly send: () => Observable<Answer & ApiResponse>;
}

interface Removal extends Pick<Wish<object>, 'what' | 'place' | 'record' | 'send' | 'isCostly'> {
  /** Null when that can't be found out. */
  readonly isGone: () => Promise<boolean | null>;
}

/** A reply that leaves open what became of the request: it may still be done, or it is over. */
interface OpenReply {
  readonly is: 'open';
  readonly isOver: boolean;
  readonly code: number;
}

/** No request goes on for longer. Whoever sets the clock back waits no longer for it. */
export const isSurelyOver = (sentAt: number): boolean => Math.abs(Date.now() - sentAt) > LONGEST_REQUEST;

/**
 * Sends something once, and finds out what became of it when the reply is lost or late. The backend's records are the
 * memory: nothing is remembered here.
 */
@Service()
export class AskOnce {
  private readonly authService = inject(AuthService);
  private readonly location = inject(Location);
  private readonly lastOf = new Map<string, Promise<unknown>>();
  private readonly underWay = new Set<Promise<unknown>>();
  /** When the backend has last answered what was asked here. */
  private heardAt = 0;

  private readonly waiting = signal<readonly string[]>([]);
  /** What to tell people who have been waiting longer than they do without a word. */
  readonly waitingMessage = computed(() => this.waiting().at(0));

  private readonly unheard = new Subject<string>();
  /** What those have to hear who have left the page that would have told them. */
  readonly unheardMessages: Observable<string> = this.unheard.asObservable();

  async ask<Answer>(wish: Wish<Answer>): Promise<Outcome<Answer>> {
    const path = this.path();
    const isVisitor = !this.authService.loggedIn();
    const stillOpen = this.authService.watchSession();
    const askedAt = performance.now();
    const turn = this.inTurn(wish.record, async () => {
      const outcome = await this.sendAndSettle(wish, askedAt);
      if (outcome.is === 'outdated' || codeOf(outcome)) this.heardAt = performance.now();
      return outcome;
    });
    // Whoever signs out hears of it at once, so that the next user of the device waits for nothing.
    const signOut = this.authService.userChanges.pipe(
      skipWhile(() => isVisitor),
      map(() => unknown(wish)),
    );
    const outcome = await this.explained(
      `Confirming ${wish.what} is taking longer than usual. Please wait a moment.`,
      USUAL_WAIT,
      firstValueFrom(race(turn, signOut)),
    );
    const isLeft = this.path() !== path || !(isVisitor || stillOpen());
    if (isLeft && outcome.is !== 'done')
      this.unheard.next(outcome.is === 'unknown' ? outcome.message : notDone(wish.what));
    return outcome;
  }

  /** Takes something away. What somebody else has removed is gone, too, as was wished. */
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

  /** Finds out what became of something costly that was sent before a reload. It may still be on its way. */
  find<Answer>(wish: Traces<Answer>, sentAt: number): Promise<Outcome<Answer>> {
    const open = { is: 'open', isOver: isSurelyOver(sentAt), code: 0 } as const;
    const age = Math.abs(Date.now() - sentAt);
    const end = performance.now() + Math.max(TELL_WITHIN - age, SHORTEST_SEARCH);
    return this.explained(
      `We are checking whether ${wish.what} has reached us. Please wait a moment.`,
      UNEXPLAINED_WAIT,
      this.settle({ ...wish, isCostly: true }, Promise.resolve(open), end),
    );
  }

  /** Waits for all that is being asked for. Answers whether there was anything. */
  async settled(): Promise<boolean> {
    const isAny = this.underWay.size > 0;
    while (this.underWay.size > 0) {
      await Promise.all(this.underWay);
      // One press may ask for several things, one after the other.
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
    // The time in which a change waits for another one counts only while the backend is silent.
    const start = Math.max(askedAt, this.heardAt);
    const timeToLook = start + ANSWER_WITHIN - performance.now();
    if (timeToLook <= 0) return failed();
    const stillOpen = this.authService.watchSession();
    if (wish.before) {
      const looked = wish.before().then((outcome) => ({ outcome }));
      const before = await withPatience(looked, timeToLook);
      if (!before || !stillOpen()) return failed();
      if (before.outcome) return before.outcome;
    }
    const reply = withLongestTime(() => replyOf(wish.send()));
    const end = Math.max(start + TELL_WITHIN, performance.now() + ANSWER_WITHIN);
    return this.settle(wish, reply.then(judge), end);
  }

  /** Takes the reply for what it says, and finds out what a lost one would have said. */
  private async settle<Answer>(
    wish: Traces<Answer>,
    reply: Promise<Outcome<Answer> | OpenReply>,
    end: number,
  ): Promise<Outcome<Answer>> {
    const left = () => end - performance.now();
    const stillOpen = this.authService.watchSession();
    let settled = await withPatience(reply, USUAL_REPLY);
    while (!settled || settled.is === 'open') {
      if (!stillOpen()) return unknown(wish);
      const looked = wish.look?.(!!settled?.isOver) ?? Promise.resolve(failed());
      // A reply that comes meanwhile says more.
      const found = await withPatience(
        settled ? looked : Promise.race([looked, reply.then(() => null)]),
        left(),
      );
      if (found && found.is !== 'failed') return found;
      if (settled && (settled.isOver || !wish.isCostly))
        return found ? failed(settled.code) : unknown(wish, settled.code);
      if (left() <= 0) return unknown(wish);
      const pause = Math.min(wish.isCostly ? PAUSE : TELL_WITHIN, left());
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
