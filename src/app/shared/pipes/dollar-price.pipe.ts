import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** The whole units of an amount, written before `centPrice`: "1,234" of 1234.5. */
export function dollarPrice(amount: number | string | null | undefined): string {
  return Math.trunc(Number(amount) || 0).toLocaleString('en-US');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'dollarPrice' })
export class DollarPricePipe implements PipeTransform {
  readonly transform = dollarPrice;
}
