import type { UserEventType } from '../core/constants/user-event-type';
import { pageEvent } from '../core/tracking/page-event';
import type { LoggedRequest, UserEventDraft } from '../core/tracking/user-event';

/**
 * Returns the log's event for a request of the account's pages. Some of these events have another `action` than the
 * label of their type.
 */
export function accountEvent(
  eventType: UserEventType,
  label: string,
  request: LoggedRequest,
  endpointParams: object | '',
  action = eventType.label,
): UserEventDraft {
  const event = pageEvent(eventType, 'account', label, request, endpointParams);
  return { ...event, ga: { ...event.ga, action } };
}
