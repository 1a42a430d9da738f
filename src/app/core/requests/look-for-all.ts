import { done, failed, Outcome } from './outcome';

/** Between two looks, in milliseconds. */
const PAUSE = 2_000;

/**
 * Looks what became of many things that the backend adds one after the other: it has ended when no more of them come.
 * Answers which are missing.
 */
export async function lookForAll<One>(
  all: readonly One[],
  findMissing: () => Promise<readonly One[] | null>,
): Promise<Outcome<readonly One[]> | null> {
  for (let before = all.length; ;) {
    const missing = await findMissing();
    if (!missing) return null;
    if (missing.length === all.length) return failed();
    if (missing.length === 0 || missing.length === before) return done(missing);
    before = missing.length;
    await new Promise((resolve) => setTimeout(resolve, PAUSE));
  }
}
