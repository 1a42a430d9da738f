import type { UserEventType } from '../core/constants/user-event-type';
import { pageEvent } from '../core/tracking/page-event';
import type { LoggedRequest, UserEventDraft } from '../core/tracking/user-event';

/** What came of a request of the account's pages. The log knows some of them by another name than their event's. */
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
