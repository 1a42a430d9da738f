/*
 * Checks when loadTrackers adds scripts to the page's head, and which. With analytics off or
 * without ids, none appear; otherwise they wait for the first address without a secret, so each
 * case opens one with a token before `/appointments`.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { SETTINGS } from '../settings';
import { loadTrackers } from './trackers';

describe('loadTrackers', () => {
  const scripts = () => [...document.head.querySelectorAll('script')].map(({ src }) => new URL(src).host);
  const dataLayer: object[] = [];

  // loadTrackers pushes only into a dataLayer that exists, so the test puts one on the window.
  beforeEach(() => vi.stubGlobal('dataLayer', dataLayer));
  afterEach(() => {
    vi.unstubAllGlobals();
    // Scripts left in the head would be counted in the next case.
    for (const script of document.head.querySelectorAll('script')) script.remove();
  });

  it.each([
    [{ analytics: true }, []],
    [{ analytics: false, tagManagerId: 'GTM-1', pixelId: '7' }, []],
    [
      { analytics: true, tagManagerId: 'GTM-1', pixelId: '7' },
      ['www.googletagmanager.com', 'connect.facebook.net'],
    ],
  ])(
    'with %j loads %j, but not before a page without a secret in its address',
    async (settings, expected) => {
      TestBed.configureTestingModule({
        providers: [provideRouter([{ path: '**', children: [] }]), { provide: SETTINGS, useValue: settings }],
      });
      const router = TestBed.inject(Router);
      TestBed.runInInjectionContext(loadTrackers);
      await router.navigateByUrl('/dynamic/SECRET');
      expect(scripts()).toEqual([]);
      await router.navigateByUrl('/appointments');
      expect(scripts()).toEqual(expected);
    },
  );
});
