import type { OutdatedBy } from '../../../core/requests/outcome';
import type { ErrorRecord } from '../../../shared/errors/error-record';

const BY_NOW: Readonly<Record<OutdatedBy, (ids: string) => string>> = {
  appointment: (ids) =>
    `Appointments by now: quote ${ids}. You can see and cancel them among your appointments.`,
  deleted: (ids) => `Denied by now: quote ${ids}.`,
  changed: (ids) => `Changed by now: quote ${ids}. Please check it and try again.`,
};

/** Names quotes that an old list still offers. */
export const settledByNow = (ids: readonly number[], now: OutdatedBy): ErrorRecord => ({
  header: 'Oops!',
  message: BY_NOW[now](ids.join(', ')),
});
