/*
 * Drives Errands on fake timers through lost, refused and doubled requests, then checks findNew by
 * itself. By default the first `send` loses its reply, later ones succeed, and `find` sees
 * nothing. Each case changes what `find` or `send` answers, lets time pass, and counts the sends:
 * an errand must not go out again while its fate is open.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import type { ApiResponse } from './api-response';
import { Errands, findNew, Found } from './errands';
import { RequestFailure } from './http-failure';

const done = { responseCode: 100 };
const lost = throwError(() => new RequestFailure(new HttpErrorResponse({ status: 0 })));
const SECONDS = 1_000;

describe('Errands', () => {
  const send = vi.fn<(earlier: Partial<ApiResponse> | null) => Observable<ApiResponse>>();
  const find = vi.fn<() => Promise<Found<ApiResponse>>>();
  // The subject stays the same, so a second press always meets the first one; only the wish tells
  // them apart.
  const press = (wish = 'ten') =>
    TestBed.inject(Errands).run({ subject: 'move job 1', wish, place: 'your appointments', send, find });
  // The outcome stands first in the race, so it wins if it has settled by then; the text means
  // that it is still pending.
  const after = async (outcome: Promise<Partial<ApiResponse>>, time: number) => {
    await vi.advanceTimersByTimeAsync(time);
    return Promise.race([outcome, Promise.resolve('still looking')]);
  };
  /** Nothing but what is on the device is left. */
  const reload = () => TestBed.resetTestingModule();

  beforeEach(() => {
    vi.useFakeTimers();
    send.mockReset().mockReturnValueOnce(lost).mockReturnValue(of(done));
    find.mockReset().mockResolvedValue(null);
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it('find out what a lost reply would have said, also when the backend takes 8 seconds', async () => {
    // Looks come every 2 seconds for up to 10, so an arrival after 8 is still noticed.
    setTimeout(() => find.mockResolvedValue(done), 8 * SECONDS);
    expect(await after(press(), 10 * SECONDS)).toEqual(done);
    expect(send).toHaveBeenCalledTimes(1);
  });

  it.each([
    ['the same is not sent again once it is there', 'ten', 1],
    ['another wish goes out after it', 'eleven', 2],
  ])('wait after a reload for what may still arrive: %s', async (_, wish, times) => {
    // The first press gives up at 10 seconds, but its errand stays noted. The next one looks until
    // REQUEST_TIMEOUT after the first sending, which 12 + 60 = 72 seconds do not reach.
    await after(press(), 12 * SECONDS);
    reload();
    const again = press(wish);
    expect(await after(again, 60 * SECONDS)).toBe('still looking');
    expect(send).toHaveBeenCalledTimes(1);
    find.mockResolvedValue(done);
    expect(await after(again, 2 * SECONDS)).toEqual(done);
    expect(send).toHaveBeenCalledTimes(times);
  });

  it('send again what has not arrived when the time is up', async () => {
    expect(await after(press(), 12 * SECONDS)).not.toHaveProperty('responseCode');
    // Once that limit has passed and a look finds nothing, the errand is forgotten, and the same
    // wish may go out again.
    expect(await after(press(), 120 * SECONDS)).toEqual(done);
    expect(send).toHaveBeenCalledTimes(2);
  });

  it.each<[string, number]>([
    ['refused', 401],
    ['failed at', 500],
  ])('do not wait for what the backend has %s', async (_, status) => {
    send
      .mockReset()
      .mockReturnValueOnce(throwError(() => new RequestFailure(new HttpErrorResponse({ status }))));
    send.mockReturnValue(of(done));
    // No time needs to pass: 401 ends the errand without a look, 500 after a single look that
    // finds nothing.
    expect(await after(press(), 0)).toEqual({ httpStatus: status });
    expect(await after(press(), 0)).toEqual(done);
  });

  it('send nothing while nobody can tell what became of the last one', async () => {
    // An empty object means that the look-up failed, unlike null for "not there". Two failures, 2
    // seconds apart, end the search, and the errand stays noted, which blocks the second press.
    find.mockResolvedValue({});
    for (const pause of [4, 200]) {
      const { message } = (await after(press(), pause * SECONDS)) as ApiResponse;
      expect(message).toContain('Please look at your appointments');
    }
    expect(send).toHaveBeenCalledTimes(1);
  });

  it('take two presses for one', async () => {
    send.mockReset().mockReturnValue(of(done));
    // The second press gets the promise of the first, which is still under way.
    expect(await Promise.all([press(), press()])).toEqual([done, done]);
    expect(send).toHaveBeenCalledTimes(1);
  });
});

// Every record is meant here, so `former` alone decides: with [1], record 2 is new; with [1, 2],
// none is.
it.each([
  ['the new one', [1], done],
  ['no former one', [1, 2], null],
  ['nothing, when nobody knows what was there before', null, 'unclear'],
])('finds %s', (_, former, found) => {
  const all = [{ id: 1 }, { id: 2 }];
  expect(
    findNew(
      all,
      former,
      () => true,
      () => done,
    ),
  ).toEqual(found);
});
