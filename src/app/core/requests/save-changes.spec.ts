/*
 * Puts `saveChanges` through `AskOnce` with a fake `load` and `send`, and checks the outcome for
 * each fate of a request. `load` answers first for the present record and, after a lost reply,
 * again to show whether the change has arrived. The order of its answers therefore decides between
 * 'done' and 'failed'.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ApiResponse } from './api-response';
import { AskOnce } from './ask-once';
import type { Call } from './call';
import { answered, refused } from './call.testing';
import { RequestFailure } from './http-failure';
import { saveChanges } from './save-changes';

interface Person {
  readonly email: string;
  readonly phone: string;
}

const old = { email: 'new@example.com', phone: '1' };
const changed = { email: 'new@example.com', phone: '2' };
/**
 * Angular reports status 0 when no reply could be read, so this failure leaves open whether the
 * backend has saved the change.
 */
const lost = refused(new RequestFailure(new HttpErrorResponse({ status: 0 })));

describe('saveChanges', () => {
  const load = vi.fn<() => Promise<Person | null>>();
  const send = vi.fn<(person: Person) => Call<ApiResponse>>();
  const change = (changes: Partial<Person>) =>
    saveChanges(TestBed.inject(AskOnce), { what: 'your change', record: 'user', load, send }, changes);

  beforeEach(() => {
    vi.useFakeTimers();
    load.mockReset().mockResolvedValue(old);
    send.mockReset();
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it.each([
    ['the reply says so', [old], answered({ responseCode: 100 }), 'done'],
    ['the reply got lost', [old, changed], lost, 'done'],
    ['the request got lost', [old, old], lost, 'failed'],
    ['the backend refuses', [old], refused({ responseCode: 204 }), 'failed'],
  ])('reports what became of a change when %s', async (_, records, reply, is) => {
    // With `old` and then `changed`, the second look finds phone '2' and gives 'done'; with `old`
    // twice it finds '1' and gives 'failed'.
    for (const record of records) load.mockResolvedValueOnce(record);
    send.mockReturnValue(reply);
    const outcome = change({ phone: '2' });
    await vi.runAllTimersAsync();
    expect((await outcome).is).toBe(is);
    // The unchanged email is sent too, and a lost reply must not lead to a second sending.
    expect(send).toHaveBeenCalledExactlyOnceWith(changed);
  });

  it('sends nothing if the present record could not be loaded', async () => {
    load.mockResolvedValue(null);
    expect((await change({ phone: '2' })).is).toBe('failed');
    expect(send).not.toHaveBeenCalled();
  });
});
