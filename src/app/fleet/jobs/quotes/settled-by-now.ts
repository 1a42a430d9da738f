import type { OutdatedBy } from '../../../core/requests/outcome';
import type { ErrorRecord } from '../../../shared/errors/error-record';

/** Builds the message for quotes that were settled or changed after the page had loaded its list. */
export function settledByNow(ids: readonly number[], now: OutdatedBy): ErrorRecord {
  const isOne = ids.length === 1;
  const quotes = isOne ? `Quote ${ids[0]} has` : `Quotes ${ids.join(', ')} have`;
  const them = isOne ? 'it' : 'them';
  const messages: Readonly<Record<OutdatedBy, string>> = {
    appointment: `${quotes} already been scheduled. You can see and cancel ${them} among your appointments.`,
    deleted: `${quotes} already been denied.`,
    changed: `${quotes} changed since you opened this page. Please check ${them} and try again.`,
  };
  return { header: 'Oops!', message: messages[now] };
}
