import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { ApplicationConfig, provideAppInitializer, provideBrowserGlobalErrorListeners } from '@angular/core';
import { provideRouter, UrlSerializer, withComponentInputBinding, withHashLocation } from '@angular/router';
import { settings } from '../../settings/settings';
import { provideAnalytics } from '../platform/analytics/analytics';
import { authHeaderInterceptor } from './auth-header.interceptor';
import { MendingUrlSerializer } from './mending-url-serializer';
import { rootRoutes } from './root.routes';
import { takeLinkToken } from './start/link-token';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideHttpClient(withInterceptors([authHeaderInterceptor])),
    provideRouter(
      rootRoutes,
      // Inputs of a page are set by its route only: not by the query of a link, and missing ones keep their defaults.
      withComponentInputBinding({ queryParams: false, unmatchedInputBehavior: 'undefinedIfStale' }),
      ...(settings.app ? [withHashLocation()] : []),
    ),
    { provide: UrlSerializer, useClass: MendingUrlSerializer },
    provideAnalytics(),
    provideAppInitializer(takeLinkToken),
  ],
};
