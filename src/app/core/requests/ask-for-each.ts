import { BATCH, inBatches } from '../utilities/in-batches';
import { failed, Outcome } from './outcome';

/**
 * Asks for the same change of many records, in batches. If a whole batch gets no answer, the connection is lost, and
 * the remaining records are not sent: every further batch would only take time.
 */
export function askForEach<One, Answer>(
  all: readonly One[],
  ask: (one: One) => Promise<Outcome<Answer>>,
  reportDone: (count: number) => void = () => undefined,
): Promise<readonly Outcome<Answer>[]> {
  let unanswered = 0;
  return inBatches(
    all,
    async (one) => {
      if (unanswered >= BATCH) return failed();
      const outcome = await ask(one);
      unanswered = 'code' in outcome && !outcome.code ? unanswered + 1 : 0;
      return outcome;
    },
    (outcomes) => reportDone(outcomes.filter(({ is }) => is === 'done').length),
  );
}
