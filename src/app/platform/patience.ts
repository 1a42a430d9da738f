/** How long people have to wait for something optional, such as a service that may not answer. */
const PATIENCE = 5_000;

/** Returns the result, or null if it takes longer than `patience` (in milliseconds). */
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
 * Lets all callers share one run of a task. If it takes too long, they get null, and so do all others until it ends.
 */
export function sharedTask<Result>(task: () => Promise<Result>): () => Promise<Result | null> {
  let running: Promise<Result | null> | null = null;
  return () => {
    running ??= withPatience(task().finally(() => (running = null)));
    return running;
  };
}
