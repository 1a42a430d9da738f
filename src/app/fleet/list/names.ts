/** So many names are read before something is confirmed. */
const MOST_NAMES = 10;

/** "Van 1, Van 2, and 1,998 more" */
export function listOf(names: readonly string[]): string {
  const others = names.length - MOST_NAMES;
  const read = names.slice(0, MOST_NAMES);
  return new Intl.ListFormat('en').format(
    others > 0 ? [...read, `${others.toLocaleString('en-US')} more`] : read,
  );
}
