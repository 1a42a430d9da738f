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

/** Reads an amount. Some are texts, also with commas: "1,250.50". Returns NaN if there is none. */
export const amountFrom = (amount: number | string | null | undefined): number =>
  parseFloat(String(amount).replaceAll(',', ''));

/**
 * Returns an amount in whole cents, so that sums have no rounding errors. 1.005 gives 101, though 1.005 * 100 is less.
 */
export function cents(amount: number): number {
  return Math.round(Number((amount * 100).toPrecision(12)));
}

/** Removes the fractions of a cent that appear in sums and differences. */
export function roundToCents(amount: number): number {
  return cents(amount) / 100;
}

const amountFormat = new Intl.NumberFormat(undefined, {
  minimumFractionDigits: 2,
  maximumFractionDigits: 2,
  trailingZeroDisplay: 'stripIfInteger',
});

/** "233", and "97.10" rather than "97.1". */
export function amountText(amount: number | null | undefined): string {
  return typeof amount === 'number' ? amountFormat.format(amount) : '';
}

/** An amount with the symbol of its currency: "$97.10". */
export function moneyText(amount: number, currencyCode: string | undefined): string {
  return getCurrencySymbol(currencyCode) + amountText(amount);
}
