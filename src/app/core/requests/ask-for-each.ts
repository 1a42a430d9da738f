import { BATCH, inBatches } from '../utilities/in-batches';
import { failed, Outcome } from './outcome';

/**
 * Asks the same for many records, some at a time. Once a whole batch got no answer the others are left as they are:
 * without a connection each batch would be waited for anew.
 */
export function askForEach<One, Answer>(
  all: readonly One[],
  ask: (one: One) => Promise<Outcome<Answer>>,
  tellDone: (count: number) => void = () => undefined,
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
    (outcomes) => tellDone(outcomes.filter(({ is }) => is === 'done').length),
  );
}
