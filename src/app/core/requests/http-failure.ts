import { HttpErrorResponse } from '@angular/common/http';
import type { Router } from '@angular/router';

/** Sends the visitor to the page where the failure can be mended, and answers which one that is. */
export function routeHttpFailure(failure: unknown, router: Router): string | undefined {
  const status = failure instanceof HttpErrorResponse ? failure.status : 0;
  const page = { 401: '/login', 403: '/login', 420: '/activateaccount' }[status];
  if (page) void router.navigateByUrl(page);
  return page;
}

/** What kept a request from being sent is as good as a refusal. */
const NOT_SENT = 400;

/** What a request fails with when the backend has not answered it. */
export class RequestFailure extends Error {
  readonly httpStatus: number;

  constructor(failure: unknown) {
    super(failureText(failure));
    this.httpStatus = failure instanceof HttpErrorResponse ? failure.status : NOT_SENT;
  }
}

export function failureText(failure: unknown): string {
  const { message, status, statusText } = (failure ?? {}) as Partial<HttpErrorResponse>;
  return message || (status ? `${status} - ${statusText}` : 'Server error');
}
