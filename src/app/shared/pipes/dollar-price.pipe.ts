import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Returns the amount without its cents, to be written before `centPrice`: "1,234" for 1234.5. */
export function dollarPrice(amount: number | string | null | undefined): string {
  return Math.trunc(Number(amount) || 0).toLocaleString('en-US');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'dollarPrice' })
export class DollarPricePipe implements PipeTransform {
  readonly transform = dollarPrice;
}
