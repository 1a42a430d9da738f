import { Service } from '@angular/core';

/** The result of a scan: a text, which is empty if the user has cancelled the scan, or why there is none. */
export type BarcodeScan = { readonly text: string } | { readonly failure: 'no scanner' | 'not read' };

/** Resolves when the phone app has started its plugins. The phone build waits for this before it starts the client. */
export function phoneShellReady(): Promise<void> {
  return new Promise((resolve) => document.addEventListener('deviceready', () => resolve(), { once: true }));
}

/** Calls the plugins of the phone app around the client. In a web browser there are none, and nothing happens. */
@Service()
export class PhoneShell {
  hideSplashScreen(): void {
    navigator.splashscreen?.hide();
  }

  /** Makes the keyboard shrink the page instead of covering it. */
  adjustKeyboard(): void {
    // Chrome has a `Keyboard` object of its own, without these methods.
    window.Keyboard?.shrinkView?.(true);
    window.Keyboard?.disableScrollingInShrinkView?.(true);
  }

  /**
   * Opens other sites in a browser within the app, which has a way back. On the iPhone they would replace the client.
   */
  openSitesOutside(): void {
    document.addEventListener('click', (click) => {
      const link = (click.target as Element).closest<HTMLAnchorElement>('a[target="_blank"][href^="http"]');
      const browser = window.cordova?.InAppBrowser;
      if (!link || !browser) return;
      click.preventDefault();
      browser.open(link.href, '_blank');
    });
  }

  /** Calls `handler` for every link that opens the phone app, with the link's address within the client. */
  onDeepLink(handler: (address: string) => void): void {
    // The plugin is given no routes, so it reports every link as unmatched.
    window.IonicDeeplink?.route(
      {},
      () => undefined,
      ({ $link }) => {
        if ($link?.path) handler(addressOf($link));
      },
    );
  }

  scanBarcode(): Promise<BarcodeScan> {
    return new Promise((resolve) => {
      const scanner = window.cordova?.plugins?.barcodeScanner;
      if (!scanner) return resolve({ failure: 'no scanner' });
      scanner.scan(
        (scan) => resolve({ text: (!scan?.cancelled && scan?.text) || '' }),
        () => resolve({ failure: 'not read' }),
        {
          preferFrontCamera: false,
          showFlipCameraButton: false,
          showTorchButton: true,
          torchOn: false,
          saveHistory: true,
          prompt: 'Place the barcode inside the scan area',
          resultDisplayDuration: 500,
          disableAnimations: true,
          disableSuccessBeep: false,
        },
      );
    });
  }
}

/** Some phones decode `queryString`, which turns the "+" in an e-mail address into a space. `url` is left as it was. */
function addressOf({ url = '', path = '', queryString = '' }: DeepLink): string {
  const [, query = queryString] = /\?(.*)/.exec(url) ?? [];
  return query ? `${path}?${query}` : path;
}
