import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Returns the digits after an amount's decimal point, at least two: "50" for 12.5. */
export function centPrice(amount: number | string | null | undefined): string {
  const [, digits = ''] = String(amount || '').split('.');
  return digits.padEnd(2, '0');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'centPrice' })
export class CentPricePipe implements PipeTransform {
  readonly transform = centPrice;
}
