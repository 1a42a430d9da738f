import { computed, Directive, model } from '@angular/core';
import type { ErrorRecord } from './error-record';

/** What every error display is given: the whole record as `error`, or its parts one by one. */
@Directive()
export abstract class ErrorDisplay {
  readonly error = model<ErrorRecord | boolean | null | undefined>(true);
  readonly errorHeader = model<string | null>();
  readonly errorMessage = model<string | null>();
  readonly errorResponseCode = model<number | string | null>();

  protected readonly shownError = computed<ErrorRecord>(() => {
    const error = this.error();
    const record = typeof error === 'object' ? error : null;
    return {
      header: this.errorHeader() ?? record?.header,
      message: this.errorMessage() ?? record?.message,
      responseCode: Number(this.errorResponseCode() ?? record?.responseCode ?? 0),
    };
  });

  /** The code whose own sentence is shown. */
  protected readonly explainedCode = computed(() => (this.error() ? this.shownError().responseCode : 0));
}
