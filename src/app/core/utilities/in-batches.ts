const BATCH = 50;

/** Works through many things fifty at a time: all at once would keep the page from answering. */
export async function inBatches<One, Result>(
  all: readonly One[],
  work: (one: One) => Promise<Result>,
  tellDone: (count: number) => void = () => undefined,
): Promise<readonly Result[]> {
  const results: Result[] = [];
  while (results.length < all.length) {
    const batch = all.slice(results.length, results.length + BATCH);
    results.push(...(await Promise.all(batch.map(work))));
    tellDone(results.length);
  }
  return results;
}
