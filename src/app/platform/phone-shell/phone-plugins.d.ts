// The phone shell's plugins, as far as the client calls them. Each is missing in a web browser.

interface Navigator {
  readonly splashscreen?: { hide(): void };
}

interface Window {
  readonly Keyboard?: {
    shrinkView?(shrink: boolean): void;
    disableScrollingInShrinkView?(disable: boolean): void;
  };
  readonly IonicDeeplink?: {
    route(
      routes: Readonly<Record<string, unknown>>,
      matched: () => void,
      unmatched: (link: { readonly $link?: { readonly path?: string } }) => void,
    ): void;
  };
  readonly cordova?: {
    readonly plugins?: {
      readonly barcodeScanner?: {
        scan(
          scanned: (scan?: { readonly text?: string; readonly cancelled?: boolean | number }) => void,
          failed: () => void,
          options: Readonly<Record<string, string | number | boolean>>,
        ): void;
      };
    };
  };
}
