import { EnvironmentProviders, inject, Injectable, makeEnvironmentProviders } from '@angular/core';
import {
  AngularRouterTracking,
  ANGULARTICS2_TOKEN,
  RouterlessTracking,
  TrackNavigationEnd,
} from 'angulartics2';
import { map, Observable } from 'rxjs';
import { SETTINGS } from '../settings';
import { withoutSecrets } from './secret-free-address';

/**
 * Provides the analytics bus, which passes page views and events to the tag manager and the pixel once they are loaded.
 */
export function provideAnalytics(): EnvironmentProviders {
  return makeEnvironmentProviders([
    {
      provide: ANGULARTICS2_TOKEN,
      useFactory: () => ({ settings: { developerMode: !inject(SETTINGS).analytics } }),
    },
    { provide: RouterlessTracking, useClass: PageViews },
  ]);
}

@Injectable()
class PageViews extends AngularRouterTracking {
  override trackLocation(settings: unknown): Observable<TrackNavigationEnd> {
    return super.trackLocation(settings).pipe(map(({ url }) => ({ url: withoutSecrets(url) })));
  }
}
