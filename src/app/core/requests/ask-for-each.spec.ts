/*
 * Pins down how `askForEach` batches its requests, when it stops and what it reports, with one
 * outcome returned for each record.
 */
import { askForEach } from './ask-for-each';
import { done, failed } from './outcome';

const records = Array.from({ length: 120 }, (_, id) => id);

// The 120 records go out as 50, 50 and 20. With even ids succeeding, the running total is 25, 50,
// 60. A refusal with a code is still an answer, so the later batches follow.
it.each([
  ['nobody answers', () => failed(), 50, [0, 0, 0]],
  ['some get no answer', (id: number) => (id % 2 ? failed() : done({})), 120, [25, 50, 60]],
  ['all are refused', () => failed(307), 120, [0, 0, 0]],
])('sends requests for many records in batches: %s', async (_, outcomeOf, asked, reported) => {
  const ask = vi.fn((id: number) => Promise.resolve(outcomeOf(id)));
  const report = vi.fn();
  expect(await askForEach<number, object>(() => true, records, ask, report)).toHaveLength(records.length);
  expect(ask).toHaveBeenCalledTimes(asked);
  expect(report.mock.calls.flat()).toEqual(reported);
});

it('sends nothing more with the credentials of the next user', async () => {
  const ask = vi.fn(() => Promise.resolve(done({})));
  const report = vi.fn();
  // The condition turns false after 50 requests.
  const outcomes = await askForEach(() => ask.mock.calls.length < 50, records, ask, report);
  expect(ask).toHaveBeenCalledTimes(50);
  expect(outcomes.at(-1)).toEqual(failed());
  expect(report).not.toHaveBeenCalled();
});
