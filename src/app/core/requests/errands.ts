import { Location } from '@angular/common';
import { computed, inject, Service, signal } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import { AuthService } from '../session/auth.service';
import type { ApiResponse } from './api-response';
import { REQUEST_TIMEOUT } from './base-request.service';
import { isDone, replyOf } from './reply-of';
import { SentErrand, SentErrands } from './sent-errands';

/** Between two looks, in milliseconds. */
const PAUSE = 2_000;
/** How long a lost reply is looked for before the customer hears that it isn't known yet. */
const PATIENCE = 10_000;
/** What the backend's host answers while the backend itself may still be at it. */
const UNDECIDED = [0, 408, 502, 503, 504];

/**
 * What an errand has become: like its reply, null when it was not done or not yet, without a code when that can't be
 * found out, and `unclear` when there is something like it that may have been there before.
 */
export type Found<Answer> = Partial<Answer> | 'unclear' | null;

/** How something that is sent is recognised afterwards. */
export interface Trace<Answer extends ApiResponse, Wish = unknown> {
  /** What it is about: as long as one is open, nothing else is sent for the same. */
  readonly subject: string;
  /** What is asked for, to tell it from others and to recognise it by. It stays on the device: see `SentErrand`. */
  readonly wish: Wish;
  /** Where the customer can look what became of it, as in "your appointments"; none for who can't look yet. */
  readonly place?: string;
  /** Hundreds may be sent at once: then a reload forgets them. */
  readonly isOneOfMany?: boolean;
  /** What is there before that could be taken for it, by id; null when that can't be had. */
  readonly former?: () => Promise<readonly number[] | null> | readonly number[];
  /** Looks up what became of it, or of an earlier one about the same. */
  readonly find: (sent: SentErrand<Wish>) => Promise<Found<Answer>>;
}

/** Something that has to happen once, however often it is asked for. */
export interface Errand<Answer extends ApiResponse, Wish = unknown> extends Trace<Answer, Wish> {
  /** Is told what an earlier errand about the same has become, when that was another wish. */
  readonly send: (earlier: Partial<Answer> | null) => Observable<Answer>;
}

/** What an earlier errand about the same has become; null when it never arrived. */
interface Earlier<Answer, Wish> {
  readonly wish: Wish;
  readonly outcome: Partial<Answer> | null;
  readonly isSame: boolean;
}

/**
 * Runs errands, each only once. Whatever is sent is remembered on the device until it is known what became of it. As
 * long as the backend may still be at it, "not found" doesn't mean that it never arrived: nothing else is sent about
 * the same, neither after a reload nor from another tab.
 */
@Service()
export class Errands {
  private readonly authService = inject(AuthService);
  private readonly location = inject(Location);
  private readonly sentErrands = inject(SentErrands);
  private readonly pauses = signal(0);
  /** What is being asked for at the moment, by its subject. */
  private readonly underWay = new Map<string, { wish: string; outcome: Promise<Partial<ApiResponse>> }>();

  /** Somebody waits for what became of an errand, and wants to know why. */
  readonly isLooking = computed(() => this.pauses() > 0);

  private readonly unknownOutcome = new Subject<string>();
  /** What those hear of whose request nobody knows the outcome. */
  readonly unknownOutcomes: Observable<string> = this.unknownOutcome.asObservable();

  /** The reply, or what takes its place. Without a response code it is not known whether it was done. */
  async run<Answer extends ApiResponse, Wish>(errand: Errand<Answer, Wish>): Promise<Partial<Answer>> {
    const { subject } = errand;
    const wish = JSON.stringify(errand.wish);
    const former = this.underWay.get(subject);
    // Whoever presses twice means it once.
    if (former?.wish === wish) return former.outcome as Promise<Partial<Answer>>;
    const outcome = (async () => {
      await former?.outcome;
      const reply = await this.runNow(errand);
      if (!reply.responseCode && reply.message) this.unknownOutcome.next(reply.message);
      return reply;
    })();
    this.underWay.set(subject, { wish, outcome });
    return outcome.finally(() => {
      if (this.underWay.get(subject)?.outcome === outcome) this.underWay.delete(subject);
    });
  }

  /** Waits for what is under way about such a matter, as in "add card". Answers whether there was anything. */
  async ended(matter: string): Promise<boolean> {
    const open = [...this.underWay].filter(([subject]) => subject.startsWith(matter));
    await Promise.all(open.map(([, { outcome }]) => outcome));
    return open.length > 0;
  }

  /** Takes something away. What somebody else has removed is gone, too, as was wished. */
  async remove({
    isGone,
    ...errand
  }: Pick<Errand<ApiResponse>, 'subject' | 'place' | 'send'> & {
    /** Null when that can't be found out. */
    readonly isGone: () => Promise<boolean | null>;
  }): Promise<Partial<ApiResponse>> {
    const done = { responseCode: RESPONSE_CODE.SUCCESS };
    const find = async (): Promise<Found<ApiResponse>> => {
      const gone = await isGone();
      if (gone === null) return {};
      return gone ? done : null;
    };
    const reply = await this.run({ ...errand, wish: null, find });
    const isRefused = !!reply.responseCode && !isDone(reply);
    return isRefused && (await isGone()) ? done : reply;
  }

  private async runNow<Answer extends ApiResponse, Wish>(
    errand: Errand<Answer, Wish>,
  ): Promise<Partial<Answer>> {
    const stillOpen = this.authService.watchSession();
    const path = this.path();
    const earlier = await this.settleEarlier(errand);
    if (earlier?.isSame && earlier.outcome) return earlier.outcome;
    // Nobody wants to have something sent minutes later, from a page that they have left.
    if (earlier && this.path() !== path) return {};
    const sent = await this.note(errand);
    if (!stillOpen()) return this.drop(sent);
    return this.settle(errand, sent, await replyOf(errand.send(earlier?.outcome ?? null)));
  }

  /**
   * Finds out what became of an earlier errand about the same, and waits for it while it may still arrive. Null when
   * there is none. What can't be found out counts as the same, so that nothing is sent.
   */
  async settleEarlier<Answer extends ApiResponse, Wish>(
    trace: Trace<Answer, Wish>,
    mayWait = true,
  ): Promise<Earlier<Answer, Wish> | null> {
    const sent = this.sentErrands.find<Wish>(trace.subject);
    if (!sent) return null;
    const end = sent.sentAt + REQUEST_TIMEOUT;
    const outcome = await this.look(trace, sent, mayWait ? end : 0);
    const isFound = outcome !== 'unclear' && !!outcome?.responseCode;
    const isUnknown = !!outcome && !isFound;
    // Who has been told to look for it may ask again.
    if (isFound || (Date.now() >= end && (!outcome || outcome === 'unclear'))) this.sentErrands.forget(sent);
    return {
      wish: sent.wish,
      outcome: isUnknown ? unknown(trace.place) : outcome,
      isSame: isUnknown || JSON.stringify(sent.wish) === JSON.stringify(trace.wish),
    };
  }

  /** Remembers what is about to be sent, and what is there already. */
  async note<Answer extends ApiResponse, Wish>({
    subject,
    wish,
    former,
    isOneOfMany,
  }: Trace<Answer, Wish>): Promise<SentErrand<Wish>> {
    return this.sentErrands.add({ subject, wish, former: former ? await former() : [] }, isOneOfMany);
  }

  /** Takes a reply for what it says, and finds out what a lost one would have said. */
  async settle<Answer extends ApiResponse, Wish>(
    trace: Trace<Answer, Wish>,
    sent: SentErrand<Wish>,
    reply: Partial<Answer>,
  ): Promise<Partial<Answer>> {
    const { responseCode, httpStatus = 0 } = reply;
    const isRefused = httpStatus >= 400 && httpStatus < 500 && !UNDECIDED.includes(httpStatus);
    if (responseCode || isRefused) return this.drop(sent, reply);
    if (!this.sentErrands.isOwn(sent)) return reply;
    const isOver = !UNDECIDED.includes(httpStatus);
    const outcome = await this.look(trace, sent, isOver ? 0 : Date.now() + PATIENCE);
    if (outcome === null && isOver) return this.drop(sent, reply);
    const isFound = outcome !== 'unclear' && !!outcome?.responseCode;
    return isFound ? this.drop(sent, outcome) : unknown(trace.place);
  }

  /** Looks until it is found, until the time is up, or until another tab has heard what became of it. */
  private async look<Answer extends ApiResponse, Wish>(
    { find }: Trace<Answer, Wish>,
    sent: SentErrand<Wish>,
    until: number,
  ): Promise<Found<Answer>> {
    for (let failures = 0; ;) {
      const isOpen = this.sentErrands.isOpen(sent);
      const outcome = await find(sent);
      if (outcome === 'unclear' || outcome?.responseCode) return outcome;
      // The look-up itself may fail: the next one may not.
      if (outcome ? ++failures === 2 : !isOpen || Date.now() >= until) return outcome;
      this.pauses.update((count) => count + 1);
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
      this.pauses.update((count) => count - 1);
    }
  }

  private drop<Answer>(sent: SentErrand<unknown>, reply: Partial<Answer> = {}): Partial<Answer> {
    this.sentErrands.forget(sent);
    return reply;
  }

  private path(): string {
    return this.location.path().split('?')[0];
  }
}

export const unknownOutcome = (place?: string): string =>
  "We don't know yet whether your last request has reached us. " +
  (place ? `Please look at ${place} before you try again.` : 'Please try again in a moment.');

/** Why something was not done; where nobody knows whether it was, that takes the place of any other reason. */
export const reasonFor = <Reason>(reply: Partial<ApiResponse>, otherwise: Reason) =>
  !reply.responseCode && reply.message ? { message: reply.message } : otherwise;

const unknown = <Answer>(place?: string) =>
  ({ message: unknownOutcome(place) }) as unknown as Partial<Answer>;

/**
 * The answer for the one that was not there before. Who doesn't know what was there before can't tell. `all` is null
 * when the look-up has failed.
 */
export function findNew<One extends { readonly id?: number }, Answer>(
  all: readonly One[] | null | undefined,
  former: readonly number[] | null,
  isMeant: (one: One) => boolean,
  answer: (one: One) => Partial<Answer>,
): Found<Answer> {
  if (!all) return {};
  const found = all.findLast((one) => isMeant(one) && !former?.includes(one.id ?? 0));
  if (!found) return null;
  return former ? answer(found) : 'unclear';
}
