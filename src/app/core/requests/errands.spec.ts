import { TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import type { ApiResponse } from './api-response';
import { Errands } from './errands';

const done = { responseCode: 100 };
const lost = throwError(() => 'Server error');

describe('Errands', () => {
  const send = vi.fn<() => Observable<ApiResponse>>();
  const find = vi.fn<() => Promise<Partial<ApiResponse> | null>>();
  const run = async () => {
    const outcome = TestBed.inject(Errands).run({ name: 'cancel 1', send, find });
    await vi.runAllTimersAsync();
    return outcome;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    send.mockReset().mockReturnValueOnce(lost).mockReturnValue(of(done));
    find.mockReset();
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it('look up what a lost reply would have said, twice when it was not done at first', async () => {
    find.mockResolvedValueOnce(null).mockResolvedValueOnce(done);
    expect(await run()).toEqual(done);
    expect(send).toHaveBeenCalledTimes(1);
  });

  it.each<[string, Partial<ApiResponse> | null, number]>([
    ['was done after all', done, 1],
    ['was not done', null, 2],
  ])('are not sent again before it is known what became of the first: it %s', async (_, outcome, times) => {
    find.mockResolvedValueOnce({}).mockResolvedValueOnce({}).mockResolvedValue(outcome);
    expect(await run()).toEqual({});
    expect(await run()).toEqual({});
    expect(send).toHaveBeenCalledTimes(1);
    expect(await run()).toEqual(done);
    expect(send).toHaveBeenCalledTimes(times);
  });
});
