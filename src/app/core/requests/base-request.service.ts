import { HttpClient } from '@angular/common/http';
import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, map, Observable, throwError } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { UserEventType } from '../constants/user-event-type';
import { AuthService } from '../session/auth.service';
import { EventTrackingService } from '../tracking/event-tracking.service';
import type { ApiResponse } from './api-response';
import { failureText, routeHttpFailure } from './http-failure';

export type Credentials = 'client' | 'user' | 'administrator';

/** What every service that talks to the backend is made of. */
export abstract class BaseRequestService {
  protected readonly http = inject(HttpClient);
  protected readonly authService = inject(AuthService);
  protected readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly location = inject(Location);

  /** Where to return to after a sign-in that a failed request made necessary. */
  redirectUrl = '';

  /**
   * A judged call: only replies of 100 and 101 are answered. Any other reply arrives as the failure, an HTTP
   * failure arrives as a text. Either way the outcome is recorded under the event type, when there is one.
   */
  request<Reply extends ApiResponse>(
    path: string,
    body: object,
    component: string,
    eventType?: UserEventType | null,
    basicAuth = false,
  ): Observable<Reply> {
    const succeeded = (label: string, code: number) =>
      this.eventTrackingService.trackSuccessEvent(component, label, eventType, path, body, code);
    const failed = (code?: number) =>
      this.eventTrackingService.trackErrorEvent(component, 'error', eventType, path, body, code);

    return this.post<Reply>(path, body, basicAuth ? 'client' : 'user').pipe(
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

  /** Answers every reply, whatever its code, and records nothing. */
  protected direct<Reply extends ApiResponse>(
    path: string,
    body: object,
    credentials: Credentials = 'user',
  ): Observable<Reply> {
    return this.post<Reply>(path, body, credentials).pipe(
      catchError((failure: unknown) => this.handleError(failure)),
    );
  }

  protected post<Reply>(path: string, body: object, credentials: Credentials): Observable<Reply> {
    return defer(() =>
      this.http.post<Reply | null>(this.authService.getBackendUrl(path), body, this.headers(credentials)),
    ).pipe(
      // An empty reply is one without a code.
      map((reply) => reply ?? ({} as Reply)),
    );
  }

  handleError(failure: unknown): Observable<never> {
    const [path] = this.location.path().split('?');
    if (path && path !== '/login' && path !== '/activateaccount') this.redirectUrl = path;
    routeHttpFailure(failure, this.router);
    return throwError(() => failureText(failure));
  }

  private headers(credentials: Credentials) {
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
