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
import { Call, LONGEST_REQUEST } from './call';
import { RequestFailure, routeHttpFailure } from './http-failure';
import { isDone } from './reply-of';
import { tidied } from './tidy-record';

export type Credentials = 'client' | 'user' | 'administrator';

/** What an operation needs beside its path. */
interface OperationDetails<Body, Fields> {
  /** Under which event type its results are recorded. */
  readonly event?: UserEventType | null;
  /** Whose credentials are sent: the signed-in user's, if nothing else is said. */
  readonly credentials?: Credentials;
  /** Makes what is sent from what the caller gives. */
  readonly prepare?: (body: Body) => object;
  /** Uses each reply before the caller gets it, also one that refuses. */
  readonly onReply?: (reply: Reply<Fields>, body: Body, component: string) => void;
}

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
   * Sends a judged call, which returns only replies of 100 and 101. Any other reply arrives as the failure, an HTTP
   * failure as a `RequestFailure`. Either way the result is recorded under the event type, if there is one.
   */
  request<Fields = object>(
    path: string,
    body: object,
    component: string,
    eventType?: UserEventType | null,
    basicAuth = false,
  ): Call<Reply<Fields>> {
    const credentials = basicAuth ? 'client' : 'user';
    return this.judged<object, Fields>(path, body, component, { event: eventType, credentials });
  }

  /** Sends a direct call, which returns every reply, whatever its code, and records nothing. */
  protected direct<Fields = object>(
    path: string,
    body: object,
    credentials?: Credentials,
  ): Call<Reply<Fields>> {
    const call = this.post<Fields>(path, body, credentials);
    return new Call((limit) =>
      call.within(limit).pipe(catchError((failure: unknown) => this.handleError(failure))),
    );
  }

  /** Declares the operation on one path as a judged call. */
  protected judgedCall<Body extends object = object, Fields = object>(
    path: string,
    details: OperationDetails<Body, Fields> = {},
  ) {
    const call = (body: Body, component = '') => this.judged(path, body, component, details);
    return Object.assign(call, { path, eventType: details.event });
  }

  /**
   * Declares the operation on one path as a direct call. Callers that judge replies record them under its event type.
   */
  protected directCall<Body extends object = object, Fields = object>(
    path: string,
    details: OperationDetails<Body, Fields> = {},
  ) {
    const { event: eventType, credentials, prepare = asGiven, onReply } = details;
    const call = (body: Body) =>
      this.direct<Fields>(path, prepare(body), credentials).map((reply) => {
        onReply?.(reply, body, '');
        return reply;
      });
    return Object.assign(call, { path, eventType });
  }

  /** Declares an operation that does more than call its path. */
  protected operation<Operation extends object>(
    path: string,
    eventType: UserEventType | null,
    callOn: (path: string, eventType: UserEventType | null) => Operation,
  ) {
    return Object.assign(callOn(path, eventType), { path, eventType });
  }

  /**
   * A PDF file of the signed-in user's, which the backend may have to make first. A refusal comes as JSON in its place,
   * and is the failure.
   */
  protected pdf(path: string, body: object): Observable<Blob> {
    return defer(() => {
      // A request for a file has only the content type and the authorization.
      const headers = this.authService.getAuthHeaders().headers.delete('cognito_sso');
      const url = this.authService.getBackendUrl(path);
      const options = {
        headers,
        responseType: 'blob',
        observe: 'response',
        timeout: LONGEST_REQUEST,
      } as const;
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
    credentials: Credentials = 'user',
  ): Call<Reply<Fields>> {
    return new Call((timeout) =>
      defer(() => {
        const url = this.authService.getBackendUrl(path);
        const options = { ...this.headers(credentials), timeout };
        const request = this.http.post<Reply<Fields> | null>(url, body, options);
        return credentials === 'client' ? request : this.authService.inThisSession(request);
      }).pipe(
        // An empty reply counts as a reply without a code.
        map((reply) => tidied(reply) ?? ({} as Reply<Fields>)),
      ),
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

  private judged<Body extends object, Fields>(
    path: string,
    given: Body,
    component: string,
    { event: eventType, credentials, prepare = asGiven, onReply }: OperationDetails<Body, Fields>,
  ): Call<Reply<Fields>> {
    const asked = { path, eventType };
    const body = prepare(given);
    const succeeded = (label: string, code: number) =>
      this.eventTrackingService.trackSuccessEvent(component, label, asked, body, code);
    const failed = (code?: number) =>
      this.eventTrackingService.trackErrorEvent(component, 'error', asked, body, code);

    const judge = (reply: Reply<Fields>) => {
      const { responseCode } = reply;
      if (responseCode === RESPONSE_CODE.SUCCESS) succeeded('success', responseCode);
      else if (responseCode === RESPONSE_CODE.PARTIAL_SUCCESS) succeeded('partial success', responseCode);
      else failed(responseCode);
      onReply?.(reply, given, component);
      if (!isDone(reply)) throw reply;
      return reply;
    };
    const call = this.post<Fields>(path, body, credentials);
    return new Call((limit) =>
      call.within(limit).pipe(
        catchError((failure: unknown) => {
          failed();
          return this.handleError(failure);
        }),
        map(judge),
      ),
    );
  }
}

const asGiven = <Body extends object>(body: Body): object => body;
