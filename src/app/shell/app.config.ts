/*
 * Puts together what the application needs before its first page: HTTP, routing, analytics and the
 * sign-in from a link. Requests pass through `authHeaderInterceptor`, and addresses are read and
 * written by `MendingUrlSerializer` in place of the router's own serializer.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { ApplicationConfig, provideAppInitializer, provideBrowserGlobalErrorListeners } from '@angular/core';
import { provideRouter, UrlSerializer, withComponentInputBinding, withHashLocation } from '@angular/router';
import { settings } from '../../settings/settings';
import { provideAnalytics } from '../platform/analytics/analytics';
import { authHeaderInterceptor } from './auth-header.interceptor';
import { MendingUrlSerializer } from './mending-url-serializer';
import { rootRoutes } from './root.routes';
import { signInFromLink } from './start/link-token';

/**
 * Angular runs `signInFromLink` before it bootstraps the root component, so a promise returned
 * there holds back the first page.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideHttpClient(withInterceptors([authHeaderInterceptor])),
    provideRouter(
      rootRoutes,
      // Only its route sets a page's inputs, and not the query of a link. Inputs without a value keep their defaults.
      withComponentInputBinding({ queryParams: false, unmatchedInputBehavior: 'undefinedIfStale' }),
      ...(settings.app ? [withHashLocation()] : []),
    ),
    { provide: UrlSerializer, useClass: MendingUrlSerializer },
    provideAnalytics(),
    provideAppInitializer(signInFromLink),
  ],
};
