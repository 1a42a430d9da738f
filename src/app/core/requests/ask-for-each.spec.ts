import { askForEach } from './ask-for-each';
import { done, failed } from './outcome';

const records = Array.from({ length: 120 }, (_, id) => id);

it.each([
  ['nobody answers', () => failed(), 50, [0, 0, 0]],
  ['some get no answer', (id: number) => (id % 2 ? failed() : done({})), 120, [25, 50, 60]],
  ['all are refused', () => failed(307), 120, [0, 0, 0]],
])('asks for many records bit by bit: %s', async (_, outcomeOf, asked, told) => {
  const ask = vi.fn((id: number) => Promise.resolve(outcomeOf(id)));
  const tell = vi.fn();
  expect(await askForEach<number, object>(records, ask, tell)).toHaveLength(records.length);
  expect(ask).toHaveBeenCalledTimes(asked);
  expect(tell.mock.calls.flat()).toEqual(told);
});
