import { isEmpty } from './emptiness';

/** The short symbol of a currency, as in "$" for "USD". */
export function getCurrencySymbol(code: string | null | undefined): string {
  if (isEmpty(code)) return '$';
  try {
    const format = new Intl.NumberFormat(undefined, {
      style: 'currency',
      currency: code,
      currencyDisplay: 'narrowSymbol',
    });
    return format.formatToParts(0).find((part) => part.type === 'currency')?.value ?? code;
  } catch {
    return code;
  }
}

/** Sums and differences of amounts bring in fractions of a cent. */
export function roundToCents(amount: number): number {
  return Math.round(amount * 100) / 100;
}
