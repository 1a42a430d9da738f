/** How long people wait for what the client can do without, such as a service that doesn't answer. */
const PATIENCE = 5_000;

/** What is awaited, or null when it takes longer than people wait. */
export async function withPatience<Result>(awaited: Promise<Result>): Promise<Result | null> {
  const { promise: tooLate, resolve } = Promise.withResolvers<null>();
  const timer = setTimeout(() => resolve(null), PATIENCE);
  try {
    return await Promise.race([awaited, tooLate]);
  } finally {
    clearTimeout(timer);
  }
}
