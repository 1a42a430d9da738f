import { inject } from '@angular/core';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { isEmpty } from '../../../../core/utilities/emptiness';

const keysThatEndAWord = ['backspace', ' ', 'enter'];

/** Records in the event log what people search for, word by word. To be called while a component is created. */
export function searchEvents(component: string) {
  const eventTrackingService = inject(EventTrackingService);
  let previousKey = '';

  const track = (text: string) => {
    const { value: type } = USER_EVENT_TYPE.USER_SEARCH_TEXT;
    const detail = encoded(text);
    if (detail !== null)
      eventTrackingService.trackEvent({
        component,
        category: 'search',
        type,
        name: 'user search input',
        detail,
      });
  };

  return {
    onKey(key: string, text: string): void {
      if (key !== previousKey && keysThatEndAWord.includes(key.toLowerCase())) {
        // The customer has just deleted this letter, but it belongs to the searched word.
        const removed = key === 'Backspace' && /^[a-z]$/i.test(previousKey) ? previousKey : '';
        track(text + removed);
      }
      previousKey = key;
    },
    onBlur(text: string): void {
      if (!isEmpty(text)) track(text);
    },
  };
}

/** Returns null if the log's encoding doesn't support the text. */
function encoded(text: string): string | null {
  try {
    return btoa(text);
  } catch {
    return null;
  }
}
