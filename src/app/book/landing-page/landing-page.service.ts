/*
 * Hands a landing page's details over from the tracking service to the booking. `take` moves them
 * into the visit's `landingPage` answer, then starts the promo code request and the welcome
 * without waiting for either. When there is nothing to move, it gives the tracking service back
 * the ids that the visit remembers. A restored visit must therefore have its answers before `take`
 * is called.
 */
import { inject, Injectable } from '@angular/core';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import { replyOf } from '../../core/requests/reply-of';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { PromoCodes } from '../../core/user/promo-codes';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';

const COMPONENT = 'dynamic-flow';

/** What a partner's landing page brings into a booking: who pays, a promo code and a word of welcome. */
@Injectable()
export class LandingPageService {
  private readonly campaignEventsService = inject(CampaignEventsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly userService = inject(UserService);
  private readonly promoCodes = inject(PromoCodes);
  private readonly cart = inject(JobRequestService);
  private readonly modal = inject(VidadiModalService);

  private readonly landingPage = inject(BookingVisit).landingPage;

  /**
   * Takes over the details of the landing page, once for each arrival. Customers who continue a booking have been
   * welcomed before.
   */
  take(goesOn: boolean): void {
    const detail = this.campaignEventsService.landingPageDetail;
    if (isEmpty(detail)) return this.creditAgain();
    this.landingPage.set(detail);
    this.campaignEventsService.landingPage = false;
    // Emptying the details makes a second `take` end in `creditAgain`, so the code isn't sent
    // twice. `landingPageGuard` also stops finding them from here on.
    this.campaignEventsService.landingPageDetail = {};

    if (detail.payerId) this.cart.setPayerId(detail.payerId);
    if (detail.code) void this.savePromoCode(detail.code);
    // A page that brings only a payer or a code opens no dialog.
    if (!goesOn && (detail.header || detail.paragraph || detail.imgLink)) void this.welcome(detail);
  }

  /** After a reload, only the booking still knows the landing page. */
  private creditAgain(): void {
    // Without a landing page the answer is null, `id` is undefined and the tracking service stays
    // as it is.
    const { id, partnerId } = this.landingPage() ?? {};
    if (!id) return;
    this.campaignEventsService.landingPageDetailId = id;
    this.campaignEventsService.partnerId = partnerId;
  }

  private async savePromoCode(promoCode: string): Promise<void> {
    const user = this.userService.user();
    const token = this.eventTrackingService.persistentKey;
    // A user with an id gets the code applied to the account. A visitor has none, so the code is
    // saved under the persistent tracking key instead.
    const { responseCode } = await replyOf(
      user.id
        ? this.userService.applyPromoCode({ ...user, userId: user.id, promoCode }, COMPONENT)
        : this.userService.savePromoCode({ ...user, token, promoCode }, COMPONENT),
    );
    if (!responseCode) this.promoCodes.keep(promoCode);
  }

  private async welcome(detail: LandingPageDetail): Promise<void> {
    // Imported here so that the dialog's code is loaded only when there is a welcome to show.
    const { LandingPageModalComponent } = await import('./landing-page-modal.component');
    await openComponentDialog(this.modal, LandingPageModalComponent, {
      title: detail.header || 'Welcome',
      inputs: { landingPageDetail: detail },
      closeOn: ({ started }) => [started],
      disableClose: true,
    });
  }
}
