import { done, failed, Outcome } from './outcome';

/**
 * For the `look` of a request that adds several records. Returns which of them are missing. The backend adds them one
 * after the other. So until `isOver` the request counts as failed if any record is missing, and then only if all are.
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
