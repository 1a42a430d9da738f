/*
 * Shows a phone number with a list of roadside services, and offers a call as the panel's action.
 * Opening the panel is itself reported as a click, from the constructor. The result stays null.
 */
import { Component, inject, signal } from '@angular/core';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { SETTINGS } from '../../../../platform/settings';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { ServicePanel } from '../service-panel';

/** The panel for towing: it shows whom to call for help on the road. */
@Component({
  selector: 'app-towing',
  template: `
    <p>
      In need of a tow or roadside service? Call our 24/7 toll-free number at <span>{{ phone }}</span> for any
      of these services:
    </p>
    <ul>
      @for (service of services; track service) {
        <li>{{ service }}</li>
      }
    </ul>
  `,
  styles: `
    span {
      white-space: nowrap;
    }
  `,
  host: { class: 'stack' },
})
export class TowingComponent extends ServicePanel {
  override readonly component = 'towing';
  /**
   * Must be initialized before the action, which reads it for the caption and the link.
   */
  protected readonly phone = `1-${inject(SETTINGS).roadsidePhone}`;
  /**
   * The link drops the dashes that the caption keeps: a setting of 800-555-0100 is shown as
   * 1-800-555-0100 and dialed as 18005550100.
   */
  override readonly action = signal({ caption: this.phone, href: `tel:${this.phone.replaceAll('-', '')}` });

  protected readonly services = [
    'Emergency Towing',
    'Flat Tire Assistance',
    'Battery Jump Start',
    'Key Lockout Services',
    'Emergency Fuel Delivery',
    'Extrication & Winch-out',
  ];

  constructor() {
    super();
    // The component name is a field of this class, so it is set only once super() has returned.
    inject(EventTrackingService).trackClickEvent(
      this.component,
      'click',
      USER_EVENT_TYPE.CLICK_TOWING_SERVICE,
    );
  }

  /** Customers can't book towing here. They have to call. */
  override readonly finished = signal(null);
}
