/*
 * Keeps one error record in a private signal that others can read but change only through setError
 * and clearError; null means no error.
 */
import { signal } from '@angular/core';
import type { ErrorRecord } from './error-record';

/** Holds the error of a page. */
export class ErrorState {
  private readonly currentError = signal<ErrorRecord | null>(null);
  readonly error = this.currentError.asReadonly();

  /**
   * Undefined arguments take the defaults; an empty string is kept.
   */
  setError(
    message = 'Something went wrong. Please try again!',
    header = 'Uh oh! 😬',
    responseCode = 0,
  ): void {
    this.currentError.set({ header, message, responseCode });
  }

  clearError(): void {
    this.currentError.set(null);
  }
}
