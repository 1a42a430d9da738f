import { HttpErrorResponse } from '@angular/common/http';
import type { Router } from '@angular/router';

/** Sends the visitor to where the failure can be mended, and tells whether it did. */
export function routeHttpFailure(failure: unknown, router: Router): boolean {
  const status = failure instanceof HttpErrorResponse ? failure.status : 0;
  const page = { 401: '/login', 403: '/login', 420: '/activateaccount' }[status];
  if (page) void router.navigateByUrl(page);
  return page !== undefined;
}

export function failureText(failure: unknown): string {
  const { message, status, statusText } = (failure ?? {}) as Partial<HttpErrorResponse>;
  return message || (status ? `${status} - ${statusText}` : 'Server error');
}
