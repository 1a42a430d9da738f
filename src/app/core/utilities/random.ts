const digits = '0123456789';
const upperCase = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const lowerCase = 'abcdefghijklmnopqrstuvwxyz';
const symbols = '@#$!%*?&';

/** Letters and digits that can't be guessed. */
export function randomString(length: number): string {
  return Array.from({ length }, () => randomCharacter(upperCase + lowerCase + digits)).join('');
}

/** A password that satisfies the sign-up rules: nine characters with one of each kind. */
export function generatePassword(): string {
  const kinds = [digits, upperCase, lowerCase, symbols];
  const anyKind = kinds.join('');
  return shuffled([...kinds, anyKind, anyKind, anyKind, anyKind, anyKind].map(randomCharacter)).join('');
}

/** A copy in random order. */
export function shuffled<T>(items: readonly T[]): T[] {
  const result = [...items];
  for (let last = result.length - 1; last > 0; last--) {
    const other = randomBelow(last + 1);
    [result[last], result[other]] = [result[other], result[last]];
  }
  return result;
}

function randomCharacter(characters: string): string {
  return characters[randomBelow(characters.length)];
}

function randomBelow(limit: number): number {
  // Numbers above the last multiple of the limit would make small results more likely.
  const fair = 2 ** 32 - (2 ** 32 % limit);
  let [value] = crypto.getRandomValues(new Uint32Array(1));
  while (value >= fair) [value] = crypto.getRandomValues(new Uint32Array(1));
  return value % limit;
}
