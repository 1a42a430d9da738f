import { settings } from '../../../settings/settings';

/** Says something to developers. Production builds stay silent. */
export function consoleLog(...values: readonly unknown[]): void {
  // eslint-disable-next-line no-console
  if (!settings.production) console.log(...values);
}
