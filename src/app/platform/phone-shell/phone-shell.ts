import { Service } from '@angular/core';

/** A text, which is empty when the user cancelled the scan, or why there is none. */
export type BarcodeScan = { readonly text: string } | { readonly failure: 'no scanner' | 'not read' };

/** Resolves when the phone app has started its plugins. The phone build starts the client after it. */
export function phoneShellReady(): Promise<void> {
  return new Promise((resolve) => document.addEventListener('deviceready', () => resolve(), { once: true }));
}

/** The phone app around the client. What its plugins do, a web browser leaves undone. */
@Service()
export class PhoneShell {
  hideSplashScreen(): void {
    navigator.splashscreen?.hide();
  }

  /** Makes the keyboard shrink the page instead of covering it. */
  adjustKeyboard(): void {
    // Chrome has a Keyboard of its own, without these.
    window.Keyboard?.shrinkView?.(true);
    window.Keyboard?.disableScrollingInShrinkView?.(true);
  }

  /** Hands on the path of every link that opens the phone app. */
  onDeepLink(handler: (path: string) => void): void {
    // Without routes of its own the plugin reports every link as unmatched.
    window.IonicDeeplink?.route(
      {},
      () => undefined,
      ({ $link }) => {
        if ($link?.path) handler($link.path);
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
