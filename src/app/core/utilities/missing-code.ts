/** A client that was reloaded less than this long ago is up to date. In milliseconds. */
const FRESH = 300_000;

/** Matches the browsers' messages about a code file that could not be loaded. */
export const isCodeMissing = (error: unknown) =>
  /dynamically imported module|importing a module script/i.test(String(error));

/**
 * Returns whether the client's host can be reached. If it can't, a reload would leave the visitor with an empty page.
 */
export function isHostThere(signal: AbortSignal | null = null): Promise<boolean> {
  return fetch(document.baseURI, { method: 'HEAD', cache: 'no-store', signal }).then(
    ({ status }) => status < 500,
    () => false,
  );
}

/** Reloads the page. Returns false if that would leave the visitor with an empty page. */
export async function refreshPage(): Promise<boolean> {
  // A phone app may have its pages on the device.
  const isThere = !location.protocol.startsWith('http') || (await isHostThere());
  if (isThere) location.reload();
  return isThere;
}

/**
 * Reloads a client that was started before the last release: it may ask for files that no longer exist. Then this
 * function does not return. If a reload can't help, it returns, and the caller shows an error.
 */
export async function renewOutdatedClient(error: unknown, signal?: AbortSignal): Promise<void> {
  const [start] = performance.getEntriesByType('navigation');
  const wasReloaded = (start as PerformanceNavigationTiming | undefined)?.type === 'reload';
  if (!isCodeMissing(error) || (wasReloaded && performance.now() < FRESH)) return;
  if (!(await isHostThere(signal))) return;
  window.location.reload();
  await new Promise(() => undefined);
}
