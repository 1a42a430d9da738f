const MODERN = /^[0-9A-HJ-NPR-Z]{8}[0-9X][0-9A-HJ-NPR-Z]{3}[0-9]{5}$/i;
const BEFORE_1984 = /^[0-9A-HJ-NPR-Z]{9,18}$/i;

const WEIGHTS = [8, 7, 6, 5, 4, 3, 2, 10, 0, 9, 8, 7, 6, 5, 4, 3, 2];
/**
 * The value of each character for the check digit. Digits count as themselves, and letters by their place in the
 * standard's table.
 */
const VALUES = new Map([
  ...Array.from('0123456789', (digit): [string, number] => [digit, Number(digit)]),
  ...Array.from('ABCDEFGH', (letter, index): [string, number] => [letter, index + 1]),
  ...Array.from('JKLMN', (letter, index): [string, number] => [letter, index + 1]),
  ['P', 7],
  ['R', 9],
  ...Array.from('STUVWXYZ', (letter, index): [string, number] => [letter, index + 2]),
]);

/** Whether the text can be a VIN. Only VINs since 1984 have a fixed length and a check digit. */
export function isVin(text: string, isOlderThan1984 = false): boolean {
  if (isOlderThan1984) return BEFORE_1984.test(text);
  return MODERN.test(text) && hasRightCheckDigit(text.toUpperCase());
}

function hasRightCheckDigit(vin: string): boolean {
  const sum = WEIGHTS.reduce((total, weight, index) => total + weight * (VALUES.get(vin[index]) ?? 0), 0);
  return vin[8] === '0123456789X'[sum % 11];
}

/** Returns the VIN in a barcode. Some barcodes have a character or two around it. */
export function vinOfBarcode(text: string): string {
  if (text.length === 18 || text.length === 19) return text.slice(1, 18);
  return text.length === 20 ? text.slice(2, 19) : text;
}
