/** How long people wait for what the client can do without, such as a service that doesn't answer. */
const PATIENCE = 5_000;

/** What is awaited, or null when it takes longer than people wait, or than the given milliseconds. */
export async function withPatience<Result>(
  awaited: Promise<Result>,
  patience = PATIENCE,
): Promise<Result | null> {
  const { promise: tooLate, resolve } = Promise.withResolvers<null>();
  const timer = setTimeout(() => resolve(null), patience);
  try {
    return await Promise.race([awaited, tooLate]);
  } finally {
    clearTimeout(timer);
  }
}

/**
 * The task for all who need its result at the same time. Once it has taken longer than people wait, nobody else waits
 * for this run of it.
 */
export function sharedTask<Result>(task: () => Promise<Result>): () => Promise<Result | null> {
  let running: Promise<Result | null> | null = null;
  return () => {
    running ??= withPatience(task().finally(() => (running = null)));
    return running;
  };
}
