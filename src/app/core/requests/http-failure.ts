import { HttpErrorResponse } from '@angular/common/http';
import type { Router } from '@angular/router';

/** The pages that the client opens after some HTTP failures, by status. There the visitor can solve the problem. */
const solutionPages: Readonly<Partial<Record<number, string>>> = {
  401: '/login',
  403: '/login',
  420: '/activateaccount',
};

/** Whether the client has opened another page because of this reply. The present one then shows no error. */
export const leadsAway = ({ httpStatus = 0 }: { readonly httpStatus?: number }) =>
  !!solutionPages[httpStatus];

/** After some HTTP failures, opens the page where the visitor can solve the problem, and returns its address. */
export function routeHttpFailure(failure: unknown, router: Router): string | undefined {
  const status = failure instanceof HttpErrorResponse ? failure.status : 0;
  const page = solutionPages[status];
  if (page) void router.navigateByUrl(page);
  return page;
}

/** The status of a request that was never sent. As after a refusal, it is certain that nothing was done. */
const NOT_SENT = 400;

/** The failure of a request that the backend has not answered. */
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
