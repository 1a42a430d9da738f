import type { UserEventType } from '../constants/user-event-type';
import type { LoggedRequest, UserEventDraft } from './user-event';

/** Returns the log's event for the outcome of a request that a page judges itself. */
export function pageEvent(
  { value: type, label: name }: UserEventType,
  category: string,
  label: string,
  request: LoggedRequest | null,
  endpointParams: object | '',
): UserEventDraft {
  return {
    type,
    name,
    ga: { action: name, properties: { category, label } },
    internal: { endpoint: request?.path ?? '', endpointParams },
  };
}
