// The phone shell's plugins, as far as the client calls them. Each is missing in a web browser.

interface Navigator {
  /**
   * Without an import or export at the top level, these interfaces merge with the browser's own
   * `Navigator` and `Window`. The optional members make callers check for a plugin first.
   */
  readonly splashscreen?: { hide(): void };
}

interface DeepLink {
  /**
   * `PhoneShell` takes the query from `url` if there is one, and otherwise from `queryString`. A
   * link without a `path` is not passed on.
   */
  readonly url?: string;
  readonly path?: string;
  readonly queryString?: string;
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
      unmatched: (link: { readonly $link?: DeepLink }) => void,
    ): void;
  };
  readonly cordova?: {
    readonly InAppBrowser?: { open(address: string, target: '_blank'): void };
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
