import { Location } from '@angular/common';
import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, map, Observable, switchMap, throwError } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { UserEventType } from '../constants/user-event-type';
import { AuthService } from '../session/auth.service';
import { ReturnAddress } from '../session/return-address';
import { EventTrackingService } from '../tracking/event-tracking.service';
import { downloadPdf, readRefusal } from '../utilities/pdf';
import type { Reply } from './api-response';
import { RequestFailure, routeHttpFailure } from './http-failure';
import { withoutNulls } from './without-nulls';

// The time limits of the requests that `BaseRequestService` sends, in milliseconds

/** After this time, the page reports that no answer has come. */
export const REQUEST_TIMEOUT = 30_000;
/** The limit for requests that must never be carried out twice: a payment that is cut off may be half done. */
export const LONGEST_REQUEST = 120_000;

let timeLimit = REQUEST_TIMEOUT;

/** Calls `send`, and gives the requests that it sends immediately the longest time limit. */
export function withLongestTime<Result>(send: () => Result): Result {
  timeLimit = LONGEST_REQUEST;
  try {
    return send();
  } finally {
    timeLimit = REQUEST_TIMEOUT;
  }
}

export type Credentials = 'client' | 'user' | 'administrator';

/**
 * The base of every service that talks to the backend. A request with a user's credentials belongs to its session: if
 * the session ends first, the request completes without an answer, and leads to no other page.
 */
export abstract class BaseRequestService {
  protected readonly http = inject(HttpClient);
  protected readonly authService = inject(AuthService);
  protected readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly returnAddress = inject(ReturnAddress);

  /** The page after the next sign-in, which all services share. It is never a link, nor a page for visitors. */
  get redirectUrl(): string {
    return this.returnAddress.get();
  }

  set redirectUrl(address: string) {
    this.returnAddress.set(address);
  }

  /**
   * Sends a judged call, which answers only replies of 100 and 101. Any other reply arrives as the failure, an HTTP
   * failure as a `RequestFailure`. Either way the result is recorded under the event type, if there is one.
   */
  request<Fields = object>(
    path: string,
    body: object,
    component: string,
    eventType?: UserEventType | null,
    basicAuth = false,
  ): Observable<Reply<Fields>> {
    const asked = { path, eventType };
    const succeeded = (label: string, code: number) =>
      this.eventTrackingService.trackSuccessEvent(component, label, asked, body, code);
    const failed = (code?: number) =>
      this.eventTrackingService.trackErrorEvent(component, 'error', asked, body, code);

    return this.post<Fields>(path, body, basicAuth ? 'client' : 'user').pipe(
      catchError((failure: unknown) => {
        failed();
        return this.handleError(failure);
      }),
      map((reply) => {
        if (reply.responseCode === RESPONSE_CODE.SUCCESS) succeeded('success', reply.responseCode);
        else if (reply.responseCode === RESPONSE_CODE.PARTIAL_SUCCESS)
          succeeded('partial success', reply.responseCode);
        else {
          failed(reply.responseCode);
          throw reply;
        }
        return reply;
      }),
    );
  }

  /** Sends a direct call, which answers every reply, whatever its code, and records nothing. */
  protected direct<Fields = object>(
    path: string,
    body: object,
    credentials: Credentials = 'user',
  ): Observable<Reply<Fields>> {
    return this.post<Fields>(path, body, credentials).pipe(
      catchError((failure: unknown) => this.handleError(failure)),
    );
  }

  /** Declares the operation on one path as a judged call. */
  protected judgedCall<Body extends object = object, Fields = object>(
    path: string,
    eventType: UserEventType | null,
    credentials: 'client' | 'user' = 'user',
  ) {
    const call = (body: Body, component = '') =>
      this.request<Fields>(path, body, component, eventType, credentials === 'client');
    return Object.assign(call, { path, eventType });
  }

  /**
   * Declares the operation on one path as a direct call. Callers that judge replies record them under the event type.
   */
  protected directCall<Body extends object = object, Fields = object>(
    path: string,
    credentials?: Credentials,
    eventType?: UserEventType,
  ) {
    const call = (body: Body) => this.direct<Fields>(path, body, credentials);
    return Object.assign(call, { path, eventType });
  }

  /** Declares an operation that does more than call its path. */
  protected operation<Call extends object>(
    path: string,
    eventType: UserEventType | null,
    callOn: (path: string, eventType: UserEventType | null) => Call,
  ) {
    return Object.assign(callOn(path, eventType), { path, eventType });
  }

  /** A PDF file of the signed-in user's. A refusal comes as JSON in its place, and is the failure. */
  protected pdf(path: string, body: object): Observable<Blob> {
    return defer(() => {
      const headers = this.authService.getAuthHeaders().headers.delete('cognito_sso');
      const url = this.authService.getBackendUrl(path);
      const options = { headers, responseType: 'blob', observe: 'response', timeout: timeLimit } as const;
      const request = this.http.post(url, body, options);
      return this.authService.inThisSession(request);
    }).pipe(
      catchError((failure: unknown) => this.handleError(failure)),
      switchMap(async (reply) => {
        const refusal = await readRefusal(reply.body);
        if (refusal) throw refusal;
        return downloadPdf(reply);
      }),
    );
  }

  protected post<Fields = object>(
    path: string,
    body: object,
    credentials: Credentials,
  ): Observable<Reply<Fields>> {
    return defer(() => {
      const url = this.authService.getBackendUrl(path);
      const options = { ...this.headers(credentials), timeout: timeLimit };
      const request = this.http.post<Reply<Fields> | null>(url, body, options);
      return credentials === 'client' ? request : this.authService.inThisSession(request);
    }).pipe(
      // An empty reply counts as a reply without a code.
      map((reply) => withoutNulls(reply) ?? ({} as Reply<Fields>)),
    );
  }

  handleError(failure: unknown): Observable<never> {
    const [path] = this.location.path().split('?');
    if (routeHttpFailure(failure, this.router) === '/login' && path) this.redirectUrl = path;
    return throwError(() => new RequestFailure(failure));
  }

  protected headers(credentials: Credentials) {
    switch (credentials) {
      case 'client':
        return this.authService.getBasicAuthHeaders();
      case 'user':
        return this.authService.getAuthHeaders();
      case 'administrator':
        return this.authService.getAuthHeadersForOverlord();
    }
  }
}
