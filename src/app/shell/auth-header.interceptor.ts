/*
 * Waits for `freshAuthorization` before it passes a request on, then looks at the final event of
 * the exchange. Callers thus get no progress events, only the reply.
 */
import { HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { defer, last, switchMap, tap } from 'rxjs';
import { AuthService } from '../core/session/auth.service';
import { isMaintenanceReply } from './maintenance-reply';

/** Renews an expired token before a request is sent, and shows the maintenance page when the backend asks for it. */
export const authHeaderInterceptor: HttpInterceptorFn = (request, next) => {
  const authService = inject(AuthService);
  const router = inject(Router);
  const authorization = request.headers.get('Authorization') ?? '';

  // `defer` asks for the token on each subscription, so a retried request asks again.
  return defer(() => authService.freshAuthorization(authorization)).pipe(
    switchMap((fresh) =>
      next(fresh === authorization ? request : request.clone({ setHeaders: { Authorization: fresh } })),
    ),
    last(),
    tap((reply) => {
      if (!(reply instanceof HttpResponse) || reply.status !== 200 || !isMaintenanceReply(reply.body)) return;
      // Without this check, a request made while the maintenance page is open would navigate to it
      // again.
      if (location.pathname === '/site-maintenance') return;
      void router.navigateByUrl('/site-maintenance', { state: { endDate: reply.body.maintenanceEnd } });
    }),
  );
};
