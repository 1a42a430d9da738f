/*
 * Decides by the product id whether the inspection can be ordered in this panel. If the booking's
 * single product is this entry, the action is a normal selection and the result is the entry's
 * service. Otherwise the action links to the partner and the result stays null. Creating the panel
 * reports a click.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { SETTINGS } from '../../../../platform/settings';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import type { ServiceItem } from '../../../../core/records/service-item';
import { BookingAnswers } from '../../../stored/booking-answers';
import { JobRequestService } from '../../../cart/job-request.service';
import { ServicePanel } from '../service-panel';

/**
 * The panel for inspections of used cars. It leads to the partner who does them. Only on the landing page for such an
 * inspection, customers order it here.
 */
@Component({
  selector: 'app-used-car-inspection',
  template: `
    @if (hasServices() && !isOrderedHere()) {
      <p>
        You can get a pre-purchase inspection when you visit
        <a target="_blank" rel="noopener" [href]="partnerUrl">{{ partnerUrl }}.</a>
        This inspection cannot be combined with other Vidadi services.
      </p>
    } @else {
      <p>
        With the recent addition of Ravevav, Vidadi now offers pre-purchase inspections nationwide! Get a
        pre-purchase from Ravevav today.
      </p>
    }
  `,
  styles: `
    p {
      overflow-wrap: anywhere;
    }
  `,
  host: { class: 'stack' },
})
export class UsedCarInspectionComponent extends ServicePanel {
  /**
   * Has to stay above hasServices, whose initializer reads the cart right away.
   */
  private readonly cart = inject(JobRequestService);
  private readonly singleProductId = inject(BookingAnswers).singleProductId;

  override readonly component = 'usedcarinspection';
  protected readonly partnerUrl = inject(SETTINGS).inspectionPartnerUrl;
  /**
   * A snapshot from the moment the panel is created: services checked later don't change the text
   * while it is open.
   */
  protected readonly hasServices = signal(this.cart.checkedServices().length > 0).asReadonly();
  /**
   * Stays reactive, so the action and the result change together if either id does.
   */
  protected readonly isOrderedHere = computed(() => this.singleProductId() === this.entry().productId);
  override readonly action = computed(() =>
    this.isOrderedHere() ? 'select' : { caption: 'Book at Ravevav', href: this.partnerUrl },
  );

  /**
   * The tracking call comes after super() because it reads the component name, a field of this
   * class.
   */
  constructor() {
    super();
    const { CLICK_USED_CAR_INSPECTION_SERVICE } = USER_EVENT_TYPE;
    inject(EventTrackingService).trackClickEvent(this.component, 'click', CLICK_USED_CAR_INSPECTION_SERVICE);
  }

  /**
   * An entry without a service gives null too, so the panel then counts as unfinished even where
   * it can be ordered.
   */
  override readonly finished = computed<ServiceItem | null>(
    () => (this.isOrderedHere() && this.entry().service) || null,
  );
}
