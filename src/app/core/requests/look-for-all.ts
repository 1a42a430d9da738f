import { done, failed, Outcome } from './outcome';

/**
 * Looks what became of many things that the backend adds one after the other. Answers which are missing: as long as it
 * may still be adding them, only once all are there.
 */
export async function lookForAll<One>(
  all: readonly One[],
  findMissing: () => Promise<readonly One[] | null>,
  isOver: boolean,
): Promise<Outcome<readonly One[]> | null> {
  const missing = await findMissing();
  if (!missing) return null;
  const isAnswer = missing.length === 0 || (isOver && missing.length < all.length);
  return isAnswer ? done(missing) : failed();
}
