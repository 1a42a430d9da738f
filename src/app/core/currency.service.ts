/*
 * Holds one currency code and publishes it both as a stream and as a symbol signal.
 */
import { Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, map } from 'rxjs';
import { getCurrencySymbol } from './utilities/money';

/** The currency of the prices that the backend quotes. */
@Service()
export class CurrencyService {
  private readonly code = new BehaviorSubject('');

  readonly CURRENCY_CODE = this.code.asObservable();
  /**
   * `requireSync` works because a `BehaviorSubject` emits its value upon subscription.
   */
  readonly symbol = toSignal(this.code.pipe(map(getCurrencySymbol)), { requireSync: true });

  setCurrencyCode(code: string | undefined): void {
    this.code.next(code ?? '');
  }
}
