import { signal } from '@angular/core';
import type { ErrorRecord } from './error-record';

/** Holds the error of a page that shows its errors at the top. */
export class ErrorState {
  private readonly currentError = signal<ErrorRecord | null>(null);
  readonly error = this.currentError.asReadonly();

  setError(
    message = 'Something went wrong. Please try again!',
    header = 'Uh oh! 😬',
    responseCode = 0,
    scroll = true,
  ): void {
    this.currentError.set({ header, message, responseCode });
    if (scroll) window.scrollTo(0, 0);
  }

  clearError(): void {
    this.currentError.set(null);
  }
}
