import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { provideRouter } from '@angular/router';
import { provideAnalytics } from './app/platform/analytics/analytics';
import { IpGeolocation } from './app/platform/geolocation/ip-geolocation';

// Every unit test begins with nothing stored, no routes, a backend that it answers itself (HttpTestingController)
// and an analytics bus that nobody listens to. What the test provides itself takes the place of this.

// A loaded machine takes its time; what hangs is found all the same.
vi.setConfig({ testTimeout: 20_000 });

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

export default [
  provideHttpClient(),
  provideHttpClientTesting(),
  provideRouter([]),
  provideAnalytics(),
  { provide: IpGeolocation, useValue: { check: () => Promise.resolve(null) } },
];
