import { onIdle } from '@angular/core';

declare global {
  interface Window {
    /** Defined in index.html. The phone app doesn't have it, since its files are on the device. */
    preloadPage?(address: string): void;
  }
}

/**
 * Starts to load all the code of a page. Otherwise the browser would discover the page's files step by step, as each
 * one imports others, and on a slow connection every step costs a round trip.
 */
export const preloadPage = (address: string) => window.preloadPage?.(address);

/** Loads the code of the page that most people open next, once the current page is idle. Needs an injection context. */
export const preloadNextPage = (address: string) => void onIdle().then(() => preloadPage(address));
