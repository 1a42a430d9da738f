/** A client that was loaded anew no longer ago is the present one, in milliseconds. */
const FRESH = 300_000;

/** What browsers say of a file of code that could not be had. */
export const isCodeMissing = (error: unknown) =>
  /dynamically imported module|importing a module script/i.test(String(error));

/** Without it, loading the client anew would leave the visitor with nothing. */
export function isHostThere(signal: AbortSignal | null = null): Promise<boolean> {
  return fetch(document.baseURI, { method: 'HEAD', cache: 'no-store', signal }).then(
    ({ status }) => status < 500,
    () => false,
  );
}

/**
 * A client that was started before the last release asks for files that are no longer there. It loads itself anew, and
 * nothing goes on here. Where that can't help, the caller tells what is missing.
 */
export async function renewOutdatedClient(error: unknown, signal?: AbortSignal): Promise<void> {
  const [start] = performance.getEntriesByType('navigation');
  const wasReloaded = (start as PerformanceNavigationTiming | undefined)?.type === 'reload';
  if (!isCodeMissing(error) || (wasReloaded && performance.now() < FRESH)) return;
  if (!(await isHostThere(signal))) return;
  window.location.reload();
  await new Promise(() => undefined);
}
