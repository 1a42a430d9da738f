import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { provideRouter } from '@angular/router';
import { provideAnalytics } from './app/platform/analytics/analytics';

// Every unit test begins with empty storage, no routes, a backend whose requests the test answers itself
// (HttpTestingController), and an analytics bus without listeners. A test's own providers replace these.

// Long enough for a busy machine. A test that hangs is still found.
const LIMIT = 20_000;
vi.setConfig({ testTimeout: LIMIT });
// Without `options`, `waitFor` gives up after a second.
const { waitFor } = vi;
vi.waitFor = (callback, options = LIMIT) => waitFor(callback, options);

// The tests' browser has no layout, and can't scroll.
Element.prototype.scrollIntoView = () => undefined;

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

export default [provideHttpClient(), provideHttpClientTesting(), provideRouter([]), provideAnalytics()];
