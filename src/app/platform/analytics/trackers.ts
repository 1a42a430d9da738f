import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, take } from 'rxjs';
import { SETTINGS } from '../settings';
import { withoutSecrets } from './secret-free-address';

/** Collects calls in a queue until the pixel's own script has loaded and takes it over. */
interface Pixel {
  (...call: readonly unknown[]): void;
  callMethod?: (...call: readonly unknown[]) => void;
  readonly queue: (readonly unknown[])[];
  readonly loaded: boolean;
  readonly version: string;
  /** Without this, the script would report every new address by itself, also those that sign somebody in. */
  readonly disablePushState: boolean;
}

/**
 * Loads the tag manager's container and the pixel, if the build has them. They receive what the analytics bus reports.
 * Both also read the page's address, so they are loaded once a page without a secret in its address is open.
 */
export function loadTrackers(): void {
  const { analytics, tagManagerId, pixelId } = inject(SETTINGS);
  if (!analytics) return;
  if (pixelId) openPixelQueue(pixelId);
  inject(Router)
    .events.pipe(
      filter((event) => event instanceof NavigationEnd),
      filter(({ urlAfterRedirects: address }) => withoutSecrets(address) === address),
      take(1),
    )
    .subscribe(() => {
      if (tagManagerId) {
        (window as { dataLayer?: object[] }).dataLayer?.push({ 'gtm.start': Date.now(), event: 'gtm.js' });
        addScript(`https://www.googletagmanager.com/gtm.js?id=${encodeURIComponent(tagManagerId)}`);
      }
      if (pixelId) addScript('https://connect.facebook.net/en_US/fbevents.js');
    });
}

function openPixelQueue(pixelId: string): void {
  const pixel: Pixel = Object.assign(
    (...call: readonly unknown[]) => (pixel.callMethod ? pixel.callMethod(...call) : pixel.queue.push(call)),
    { queue: [], loaded: true, version: '2.0', disablePushState: true },
  );
  Object.assign(window, { fbq: pixel, _fbq: pixel });
  pixel('init', pixelId);
  pixel('track', 'PageView');
}

function addScript(address: string): void {
  const script = document.createElement('script');
  script.async = true;
  script.src = address;
  document.head.append(script);
}
