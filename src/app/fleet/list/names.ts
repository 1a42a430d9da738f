/** A question to the user lists at most this many names. */
const MOST_NAMES = 10;

/** Lists names in a sentence: "Van 1, Van 2, and 1,998 more". */
export function listOf(names: readonly string[]): string {
  const others = names.length - MOST_NAMES;
  const read = names.slice(0, MOST_NAMES);
  return new Intl.ListFormat('en').format(
    others > 0 ? [...read, `${others.toLocaleString('en-US')} more`] : read,
  );
}
