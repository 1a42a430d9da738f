import { computed, inject, signal } from '@angular/core';
import { ConstantsService } from '../../core/constants.service';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';

export type LookupType = ReturnType<typeof lookupTypeFor>;

/**
 * Holds whether the user looks up a vehicle by its plate or, if that is offered, by its VIN. Changes are recorded in
 * the event log.
 */
export function lookupTypeFor(component: string) {
  const constantsService = inject(ConstantsService);
  const eventTrackingService = inject(EventTrackingService);
  const type = signal<'license' | 'vin'>('license');
  return {
    current: type.asReadonly(),
    isVinOffered: computed(() => constantsService.getAppConstants().vinRequired),
    change(next: 'license' | 'vin'): void {
      if (next === type()) return;
      type.set(next);
      const { SHOW_LICENSE_LOOKUP, SHOW_VIN_LOOKUP } = USER_EVENT_TYPE;
      const eventType = next === 'license' ? SHOW_LICENSE_LOOKUP : SHOW_VIN_LOOKUP;
      eventTrackingService.trackClickEvent(component, 'click', eventType);
    },
  };
}
