import { BATCH, inBatches } from '../utilities/in-batches';
import { failed, Outcome } from './outcome';

/**
 * Asks for the same change of many records, in batches. It stops when the session of `stillOpen` has ended: the next
 * user's credentials must not be used for it. If a whole batch gets no answer, the connection is lost, and the remaining
 * records are not sent either: every further batch would only take time.
 */
export function askForEach<One, Answer>(
  stillOpen: () => boolean,
  all: readonly One[],
  ask: (one: One) => Promise<Outcome<Answer>>,
  reportDone: (count: number) => void = () => undefined,
): Promise<readonly Outcome<Answer>[]> {
  let unanswered = 0;
  return inBatches(
    all,
    async (one) => {
      if (unanswered >= BATCH || !stillOpen()) return failed();
      const outcome = await ask(one);
      unanswered = 'code' in outcome && !outcome.code ? unanswered + 1 : 0;
      return outcome;
    },
    (outcomes) => stillOpen() && reportDone(outcomes.filter(({ is }) => is === 'done').length),
  );
}
