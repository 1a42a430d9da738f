export const BATCH = 50;

/** Processes a long list fifty at a time, so that the page stays responsive. */
export async function inBatches<One, Result>(
  all: readonly One[],
  work: (one: One) => Promise<Result>,
  report: (results: readonly Result[]) => void = () => undefined,
): Promise<readonly Result[]> {
  const results: Result[] = [];
  while (results.length < all.length) {
    const batch = all.slice(results.length, results.length + BATCH);
    results.push(...(await Promise.all(batch.map(work))));
    report(results);
  }
  return results;
}
