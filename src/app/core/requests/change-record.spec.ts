/*
 * Runs changeRecord through Errands on fake timers, with `load` and `send` in the backend's place.
 * `load` serves twice: it supplies the record that the changes are merged into, and later shows
 * whether a lost change has arrived. So what it returns at which moment decides the outcome.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import type { ApiResponse } from './api-response';
import { changeRecord } from './change-record';
import { Errands } from './errands';
import { RequestFailure } from './http-failure';

interface Person {
  readonly email: string;
  readonly phone: string;
}

const old = { email: 'new@example.com', phone: '1' };
const changed = { email: 'new@example.com', phone: '2' };
/**
 * Status 0 leaves open whether the change was made, so Errands looks for it.
 */
const lost = throwError(() => new RequestFailure(new HttpErrorResponse({ status: 0 })));

describe('changeRecord', () => {
  const load = vi.fn<() => Promise<Person | null>>();
  const send = vi.fn<(person: Person) => Observable<ApiResponse>>();
  const change = (changes: Partial<Person>) =>
    changeRecord(TestBed.inject(Errands), { subject: 'save user', load, send }, changes);

  beforeEach(() => {
    vi.useFakeTimers();
    load.mockReset().mockResolvedValue(old);
    send.mockReset();
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it.each([
    ['the reply says so', [old], of({ responseCode: 100 }), 100],
    ['the reply got lost', [old, changed], lost, 100],
    ['the request got lost', [old, old], lost, undefined],
    ['the backend refuses', [old], throwError(() => ({ responseCode: 204 })), 204],
  ])('tells what became of a change when %s', async (_, records, reply, responseCode) => {
    // The first record is merged and sent, the second is what the look-up finds. After these,
    // `load` falls back to `old`, so a lost request stays unfound until the 10 seconds are over.
    for (const record of records) load.mockResolvedValueOnce(record);
    send.mockReturnValue(reply);
    const outcome = change({ phone: '2' });
    await vi.runAllTimersAsync();
    expect((await outcome).responseCode).toBe(responseCode);
    expect(send).toHaveBeenCalledExactlyOnceWith(changed);
  });

  it('waits after a reload for the former change, which the next one keeps', async () => {
    send.mockReturnValueOnce(lost).mockReturnValue(of({ responseCode: 100 }));
    void change({ phone: '2' });
    await vi.advanceTimersByTimeAsync(3_000);
    // The new Errands looks at 3, 5 and 7 seconds, and sends nothing while `load` still shows
    // phone 1.
    TestBed.resetTestingModule();
    const next = change({ email: 'newer@example.com' });
    await vi.advanceTimersByTimeAsync(5_000);
    expect(send).toHaveBeenCalledTimes(1);
    // The look at 9 seconds finds phone 2, and the next change is then merged into this record.
    load.mockResolvedValue(changed);
    await vi.advanceTimersByTimeAsync(2_000);
    expect((await next).responseCode).toBe(100);
    expect(send).toHaveBeenLastCalledWith({ email: 'newer@example.com', phone: '2' });
  });

  it('sends nothing while nobody knows what is there', async () => {
    // Without a record, changeRecord throws a failure with status 400. That counts as a refusal,
    // so no look-up follows and no timer has to run.
    load.mockResolvedValue(null);
    expect(await change({ phone: '2' })).not.toHaveProperty('responseCode');
    expect(send).not.toHaveBeenCalled();
  });
});
