declare global {
  interface Window {
    /** The start page has it, where it knows which files each page needs: not in the phone app, which has them all. */
    preloadPage?(address: string): void;
  }
}

/**
 * Asks for all the code of a page at once. The browser would hear of its files one after the other otherwise, which
 * takes a slow phone longer than the files themselves.
 */
export const preloadPage = (address: string) => window.preloadPage?.(address);
