/*
 * Shows the banner that `BannerService` holds, and gives that service two things in return: a way
 * to decide the banner from the time and the user's market, and the height of the drawn strip. The
 * state lives in the service, so it outlasts this component.
 */
import { Component, computed, effect, ElementRef, inject, input, viewChild } from '@angular/core';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import type { AvailabilityRequest, TimeWindow } from '../../core/records/availability';
import { replyOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { marketKey } from '../../core/utilities/markets';
import { ownValue } from '../../core/utilities/records';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PresentUser } from '../present-user';
import { decideBanner } from './banner-decision';
import { BannerService } from './banner.service';

/** The strip that says when the service is closed, whom to call for towing and when few slots are left. */
@Component({
  selector: 'app-banner',
  imports: [IconComponent],
  templateUrl: './notification-banner.component.html',
  styleUrl: './notification-banner.component.scss',
  host: { id: 'bannerContainer', 'aria-live': 'polite' },
})
export class NotificationBannerComponent {
  private readonly settings = inject(SETTINGS);
  private readonly presentUser = inject(PresentUser);
  private readonly jobService = inject(JobService);
  private readonly bannerService = inject(BannerService);
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly atBottom = input(false);

  protected readonly banner = this.bannerService.banner;
  protected readonly towingPhone = this.settings.towingPhone;
  /**
   * A market without a number of its own falls back on the support number.
   */
  protected readonly marketPhone = computed(
    () =>
      ownValue(this.settings.marketPhones, marketKey(this.presentUser.market())) ??
      this.settings.supportPhone,
  );
  protected readonly icons = { close: faXmark };

  private readonly strip = viewChild<ElementRef<HTMLElement>>('strip');

  constructor() {
    // Large text takes several lines, so the height has to be measured.
    effect((onCleanup) => {
      const strip = this.strip()?.nativeElement;
      // Without a strip in the view the height goes back to 0.
      if (!strip) return this.bannerService.height.set(0);
      const observer = new ResizeObserver(() => this.bannerService.height.set(strip.offsetHeight));
      observer.observe(strip);
      // The effect runs again when the strip changes. The old observer has to end first, or it
      // would go on writing its own height.
      onCleanup(() => observer.disconnect());
    });
    // The service runs only the first callback it receives, so a banner component created later
    // does not load the slots again.
    this.bannerService.decide(() => {
      // An empty market makes `decideBanner` stop after the holidays and closed hours, so fleet
      // pages can still show those two banners but request no slots.
      const market = this.bannerService.mayOfferSlots() ? this.presentUser.market() : '';
      return decideBanner(new Date(), market, (request) => this.freeSlots(request));
    });
  }

  protected close(): void {
    // Closing also ends the wait for a banner, so the room that pages kept is given back.
    this.bannerService.closeBanner();
    this.eventTrackingService.trackClickEvent(
      'NotificationBannerComponent',
      'click',
      USER_EVENT_TYPE.CLOSE_BANNER,
    );
  }

  private async freeSlots(request: AvailabilityRequest): Promise<readonly TimeWindow[]> {
    const { responseCode, availability = [] } = await replyOf(this.jobService.getAvailability(request));
    // A reply with any other code counts as no free slots, and no banner appears.
    return responseCode === RESPONSE_CODE.SUCCESS ? availability : [];
  }
}
