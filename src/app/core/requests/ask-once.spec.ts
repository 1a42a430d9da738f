/*
 * Checks, in simulated time, what `AskOnce` reports and in which second. `answering` plays the
 * backend's reply to the request, `look` its records, and `ask` combines both into a wish that
 * single tests adjust. Most tests start a request and hand its promise to `hear`, which lets the
 * simulated clock run until no timer is left and returns the outcome with its second. The fake
 * timers have to be installed before a request starts, because `AskOnce` measures its deadlines
 * with the same clock.
 */
import { Location } from '@angular/common';
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { delay, NEVER, Observable, of, switchMap, throwError, timer } from 'rxjs';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import type { ApiResponse } from './api-response';
import { AskOnce, Wish } from './ask-once';
import { Call, LONGEST_REQUEST } from './call';
import { RequestFailure } from './http-failure';
import { done, failed, Outcome } from './outcome';

const SECONDS = 1_000;
const accepted = { responseCode: 100 };
/**
 * Fails as a call of the backend services does. Status 0 stands for a lost connection, after which
 * the request may still be carried out.
 */
const http = (status: number) => throwError(() => new RequestFailure(new HttpErrorResponse({ status })));
/**
 * Puts the whole reply off, failures included. The `delay` operator of RxJS would let an error
 * through at once.
 */
const late = (seconds: number, reply: Observable<ApiResponse>) =>
  timer(seconds * SECONDS).pipe(switchMap(() => reply));

describe('AskOnce', () => {
  // Receives the time limit that `Call.within` passes on, so a test can check the limit and count
  // how often something was sent.
  const answering = vi.fn<(limit: number) => Observable<ApiResponse>>();
  const send = () => new Call(answering);
  const look = vi.fn<(isOver?: boolean) => Promise<Outcome | null>>();
  const wish = { what: 'your new card', place: 'your payment methods', send, look };
  const ask = (more: Partial<Wish<object>> = {}) => TestBed.inject(AskOnce).ask<object>({ ...wish, ...more });

  /** Returns the outcome, and the second in which it is there. */
  async function hear(asked: Promise<Outcome>): Promise<readonly [string, number]> {
    // The simulated clock moves only when timers are run, so the seconds come out whole and can be
    // compared exactly.
    const start = performance.now();
    // The time is taken when the outcome arrives. `runAllTimersAsync` goes on to later timers,
    // such as a change of the records in second 99, and would give too late a time afterwards.
    const heard = asked.then((outcome) => [outcome.is, (performance.now() - start) / SECONDS] as const);
    await vi.runAllTimersAsync();
    return heard;
  }

  // `mockReset` also drops replies that an earlier test has set. Unless a test says otherwise, the
  // backend accepts at once and the records show nothing.
  beforeEach(() => {
    vi.useFakeTimers();
    answering.mockReset().mockReturnValue(of(accepted));
    look.mockReset().mockResolvedValue(failed());
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  // After a lost reply, the records are read in seconds 0, 2, 4, 6 and 8, where the change
  // appears. Without any reply the first look waits for second 10, so a change in second 12 is
  // found by the second look. HTTP 500 means that the backend has stopped, so a single look
  // decides. The refusals 204 and 401 count at once, although the records would say "done".
  it.each<[string, Observable<ApiResponse>, number, ...(readonly [string, number])]>([
    // The reply, the second in which the records show the change, the outcome, and the second in which it is there.
    ['a reply', of(accepted), 0, 'done', 0],
    ['a refusal', of({ responseCode: 204 }), 0, 'failed', 0],
    ['a reply after 25 seconds', late(25, of(accepted)), 99, 'done', 25],
    ['a lost reply', http(0), 8, 'done', 8],
    ['no reply at all', NEVER, 12, 'done', 12],
    ['a request that never arrives', http(0), 99, 'unknown', 30],
    ['a failure of the backend', http(500), 99, 'failed', 0],
    ['a refused session', http(401), 0, 'failed', 0],
    ['a partial success', of({ responseCode: 101 }), 0, 'done', 0],
  ])('reports what became of a costly request after %s', async (_, reply, isThereAfter, is, seconds) => {
    answering.mockReturnValue(reply);
    // This timer is set before the request starts, so in a second that both share, the records
    // change before they are read.
    setTimeout(() => look.mockResolvedValue(done({})), isThereAfter * SECONDS);
    // Lets a change in second 0 take effect before the request is sent.
    await vi.advanceTimersByTimeAsync(0);
    expect(await hear(ask({ isCostly: true }))).toEqual([is, seconds]);
    expect(answering).toHaveBeenCalledExactlyOnceWith(LONGEST_REQUEST);
  });

  // Without `isCostly`, one look decides even though status 0 leaves open whether the request
  // still arrives. Records that could not be loaded (null) give "unknown", not "failed".
  it.each<[Outcome | null, string]>([
    [done({}), 'done'],
    [failed(), 'failed'],
    [null, 'unknown'],
  ])('looks only once for the result of a request that people can repeat: %j', async (found, is) => {
    answering.mockReturnValue(http(0));
    look.mockResolvedValue(found);
    expect(await hear(ask())).toEqual([is, 0]);
    expect(look).toHaveBeenCalledTimes(1);
  });

  // Without `look`, a lost connection counts as a failure, since sending again does no harm.
  // Silence is waited out: 10 seconds for the usual reply, then the remaining 20.
  it.each<[Observable<ApiResponse>, string, number]>([
    [http(0), 'failed', 0],
    [NEVER, 'unknown', 30],
  ])('does not look for the result of a harmless request', async (reply, is, seconds) => {
    answering.mockReturnValue(reply);
    expect(await hear(TestBed.inject(AskOnce).ask({ what: 'your rating', send }))).toEqual([is, seconds]);
  });

  // Loading may take 22 seconds. If it ends in second 20, the request gets another 22 from there,
  // so the limit is second 42 and not 30: a reply in second 40 still counts. Loading that takes 25
  // seconds is given up in second 22, before anything is sent.
  it.each<[string, number, Observable<ApiResponse>, string, number]>([
    // The second in which the records are loaded, the reply, the outcome, and the second in which it is there.
    ['goes on as long as replies come', 20, late(20, of(accepted)), 'done', 40],
    ['sends nothing when nobody answers', 25, of(accepted), 'failed', 22],
    ['gives up when no more replies come', 20, NEVER, 'unknown', 42],
  ])('%s', async (_, readAfter, reply, is, seconds) => {
    const answerLate = <Answer>(answer: Answer) =>
      new Promise<Answer>((resolve) => setTimeout(() => resolve(answer), readAfter * SECONDS));
    answering.mockReturnValue(reply);
    // A look takes 20 seconds here. The one that starts in second 30 must not hold up the reply of
    // second 40.
    look.mockImplementation(() => answerLate(failed()));
    const asked = ask({ before: () => answerLate(null), isCostly: true });
    expect(await hear(asked)).toEqual([is, seconds]);
  });

  // Both changes are asked for in second 0. A reply in second 25 restarts the time of the second
  // change, which is then sent and answered in second 50. After silence its time still counts from
  // second 0, so in second 30 its 22 seconds are over and it fails without being sent.
  it.each([
    ['has its full time when the backend has answered', late(25, of(accepted)), ['done', 50]],
    ['gets no more time than the first when the backend is silent', NEVER, ['failed', 30]],
  ])('a change that waits for another one %s', async (_, reply, heard) => {
    look.mockResolvedValue(null);
    answering.mockReturnValue(reply);
    void ask({ record: 'job 12' });
    expect(await hear(ask({ record: 'job 12' }))).toEqual(heard);
  });

  // The note of the first request keeps the next page from sending for 22 seconds. That page
  // starts in second 2 and reads the record every 2 seconds: it finds the deletion in second 8,
  // after 6 seconds, or sends in second 22, after 20.
  it.each<[string, number, string, number, number]>([
    ['that arrives after all is not sent again', 8, 'outdated', 6, 1],
    ['that has not arrived is sent again', 99, 'done', 20, 2],
  ])('a cancellation from before a reload %s', async (_, isThereAfter, is, seconds, times) => {
    const before = vi.fn<() => Promise<Outcome | null>>().mockResolvedValue(null);
    setTimeout(() => before.mockResolvedValue({ is: 'outdated', now: 'deleted' }), isThereAfter * SECONDS);
    const cancellation = { record: 'job 12', before, isCostly: true };
    answering.mockReturnValueOnce(NEVER);
    void ask(cancellation);
    await vi.advanceTimersByTimeAsync(2 * SECONDS);
    // A new instance has an empty queue, as after a reload. Only the stored note tells it about
    // the first request.
    const nextPage = TestBed.runInInjectionContext(() => new AskOnce());
    expect(await hear(nextPage.ask({ ...wish, ...cancellation }))).toEqual([is, seconds]);
    expect(answering).toHaveBeenCalledTimes(times);
  });

  // The looks from second 10 on are told that the backend may still be working. The reply 101 in
  // second 20 ends that, and the next look may accept what it finds.
  it('accepts a partial result only once the backend has stopped working on the request', async () => {
    look.mockImplementation((isOver?: boolean) => Promise.resolve(isOver ? done({}) : failed()));
    answering.mockReturnValue(late(20, of({ responseCode: 101 })));
    expect(await hear(ask({ isCostly: true }))).toEqual(['done', 20]);
  });

  // The queue is kept per user and record, so "job 12" of user 8 does not wait behind "job 12" of
  // user 7.
  it("sends a user's changes of one record one after the other, and other users do not wait for them", async () => {
    const authService = TestBed.inject(AuthService);
    const askFor = (userid: number) => {
      authService.updateLogin(tokenOf({ userid }));
      return ask({ record: 'job 12' });
    };
    answering.mockReturnValueOnce(of(accepted).pipe(delay(5 * SECONDS)));
    void askFor(7);
    void ask({ record: 'job 12' });
    await vi.advanceTimersByTimeAsync(1 * SECONDS);
    expect(answering).toHaveBeenCalledTimes(1);
    void askFor(8);
    // Requests in a queue start in a microtask, which has to run before the calls are counted.
    await vi.advanceTimersByTimeAsync(0);
    expect(answering).toHaveBeenCalledTimes(2);
    await vi.runAllTimersAsync();
  });

  // The refusal settles the request without a look, so it is `remove` itself that asks `isGone`
  // afterwards.
  it.each<[boolean, string]>([
    [true, 'done'],
    [false, 'failed'],
  ])('counts a refused removal as done if the record is gone: %j', async (gone, is) => {
    answering.mockReturnValue(of({ responseCode: 204 }));
    const isGone = () => Promise.resolve(gone);
    expect((await TestBed.inject(AskOnce).remove({ ...wish, isGone })).is).toBe(is);
  });

  // The search lasts for what is left of 30 seconds, but at least 10: 25 seconds at an age of 5,
  // and 10 at an age of 60. At 600 the backend can't be working on it any more, so one look is
  // enough. A negative age comes from a clock that was set back, and counts by its amount.
  it.each<[number, number, string, number]>([
    [5, 8, 'done', 8],
    [5, 99, 'unknown', 25],
    [60, 99, 'unknown', 10],
    [600, 99, 'failed', 0],
    [-600, 99, 'failed', 0],
  ])('finds what was sent %d seconds before a reload', async (age, isThereAfter, is, seconds) => {
    setTimeout(() => look.mockResolvedValue(done({})), isThereAfter * SECONDS);
    const found = TestBed.inject(AskOnce).find(wish, Date.now() - age * SECONDS);
    expect(await hear(found)).toEqual([is, seconds]);
  });

  it('reports at once to a user who signs out, so that the next user does not wait', async () => {
    const authService = TestBed.inject(AuthService);
    const asking = TestBed.inject(AskOnce);
    const heard = vi.fn();
    asking.unheardMessages.subscribe(heard);
    authService.updateLogin(tokenOf({ userid: 7 }));
    answering.mockReturnValue(NEVER);
    const asked = ask();
    // After 8 seconds the waiting message is up, so the check below shows that signing out removes
    // it.
    await vi.advanceTimersByTimeAsync(9 * SECONDS);
    void authService.logout();
    await vi.advanceTimersByTimeAsync(0);
    expect(asking.waitingMessage()).toBeUndefined();
    expect((await asked).is).toBe('unknown');
    expect(heard).toHaveBeenCalledOnce();
  });

  // The page is left while the request is under way, so its result goes to `unheardMessages`.
  // Silence ends in "unknown", whose text names the place to look; a refusal in second 9 gives the
  // text for a failure.
  it.each([
    [
      NEVER,
      "We don't know yet whether your new card has reached us. " +
        'Please look at your payment methods before you try again.',
    ],
    [late(9, of({ responseCode: 204 })), 'Your new card has not gone through. Please try again.'],
  ])('says what the user waits for, and reports the result on another page', async (reply, message) => {
    const asking = TestBed.inject(AskOnce);
    const heard = vi.fn();
    asking.unheardMessages.subscribe(heard);
    answering.mockReturnValue(reply);
    const asked = ask();
    await vi.advanceTimersByTimeAsync(7 * SECONDS);
    expect(asking.waitingMessage()).toBeUndefined();
    await vi.advanceTimersByTimeAsync(1 * SECONDS);
    expect(asking.waitingMessage()).toContain('Confirming your new card is taking longer than usual.');
    TestBed.inject(Location).go('/garage');
    await hear(asked);
    expect(asking.waitingMessage()).toBeUndefined();
    expect(heard).toHaveBeenCalledExactlyOnceWith(message);
  });
});
