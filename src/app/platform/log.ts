import { settings } from '../../settings/settings';

/** Writes a message for developers to the console, but not in production builds. */
export function consoleLog(...values: readonly unknown[]): void {
  // eslint-disable-next-line no-console
  if (!settings.production) console.log(...values);
}
