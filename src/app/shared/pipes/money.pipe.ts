import { formatCurrency, getCurrencySymbol } from '@angular/common';
import { inject, LOCALE_ID, Pipe, PipeTransform } from '@angular/core';
import { amountFrom } from '../../core/utilities/money';

/** Writes an amount as "$1,250.50". For some texts, the framework's own pipe throws an error that empties the page. */
@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  private readonly locale = inject(LOCALE_ID);

  transform(amount: number | string | null | undefined, currency?: string): string {
    const value = amountFrom(amount);
    const code = currency || 'USD';
    return Number.isNaN(value)
      ? ''
      : formatCurrency(value, this.locale, getCurrencySymbol(code, 'narrow'), code);
  }
}
