/**
 * Declares just what scripts/home-page.ts uses of jsdom, with window properties readable by name.
 */
declare module 'jsdom' {
  export class JSDOM {
    constructor(html: string, options: object);
    readonly window: Window & Record<string, unknown>;
  }
}
