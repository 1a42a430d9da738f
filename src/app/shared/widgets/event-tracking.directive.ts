import { Directive, inject, input } from '@angular/core';
import type { UserEventType } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** Records every click on its element in the event log. Without an event type it records nothing. */
@Directive({ selector: '[appEventTracking]', host: { '(click)': 'track()' } })
export class EventTrackingDirective {
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly appEventTracking = input<UserEventType | null>();
  readonly component = input('');

  protected track(): void {
    const eventType = this.appEventTracking();
    if (isNotEmpty(eventType))
      this.eventTrackingService.trackClickEvent(this.component(), 'click', eventType);
  }
}
