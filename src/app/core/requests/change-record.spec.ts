import { of, throwError } from 'rxjs';
import { changeRecord } from './change-record';

interface Person {
  readonly email: string;
  readonly phone: string;
}

const old = { email: 'new@example.com', phone: '1' };
const changed = { email: 'new@example.com', phone: '2' };

describe('changeRecord', () => {
  it.each([
    ['the reply says so', [old], of({ responseCode: 100 }), 100],
    ['the reply got lost', [old, changed], throwError(() => 'Server error'), 100],
    ['the request got lost', [old, old], throwError(() => 'Server error'), undefined],
    ['the backend refuses', [old], throwError(() => ({ responseCode: 204 })), 204],
  ])('tells what became of a change when %s', async (_, records, reply, responseCode) => {
    vi.useFakeTimers();
    const loads = [...records];
    const load = async () => (loads.length > 1 ? loads.shift() : loads[0]);
    const send = vi.fn((_: Person) => reply);
    const outcome = changeRecord<Person, { responseCode: number }>({ load, send }, { phone: '2' });
    await vi.runAllTimersAsync();
    expect((await outcome).responseCode).toBe(responseCode);
    expect(send).toHaveBeenCalledExactlyOnceWith(changed);
    vi.useRealTimers();
  });

  it('sends nothing while nobody knows what is there', async () => {
    const send = vi.fn();
    expect(await changeRecord<Person, never>({ load: async () => null, send }, { phone: '2' })).toEqual({});
    expect(send).not.toHaveBeenCalled();
  });
});
