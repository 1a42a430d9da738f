import { done, failed, Outcome } from './outcome';

/**
 * Answers which of many new records are missing. The backend adds them one after the other, so until `isOver` there is
 * an answer only if none is missing.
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
