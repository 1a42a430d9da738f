import { DestroyRef, inject, Injectable } from '@angular/core';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { PromoCodes } from '../../core/user/promo-codes';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { BookingAnswers } from '../stored/booking-answers';
import { JobRequestService } from '../cart/job-request.service';
import { LandingPageDetails } from './landing-page-details.service';

const COMPONENT = 'dynamic-flow';

const notLoaded = {
  header: 'Oops!',
  message: 'We could not load the offer that you came for. Please try again.',
};

/** Applies the details of a partner's landing page to the booking: who pays, a promo code and a welcome text. */
@Injectable()
export class LandingPageService {
  private readonly campaignEventsService = inject(CampaignEventsService);
  private readonly userService = inject(UserService);
  private readonly promoCodes = inject(PromoCodes);
  private readonly cart = inject(JobRequestService);
  private readonly modal = inject(VidadiModalService);

  private readonly details = inject(LandingPageDetails);
  private readonly destroyRef = inject(DestroyRef);

  private readonly landingPage = inject(BookingAnswers).landingPage;

  /**
   * To be called when a booking page opens. Each arrival applies the details once. Customers who continue a booking
   * (`goesOn`) were welcomed before.
   */
  apply(goesOn: boolean): void {
    const detail = this.campaignEventsService.landingPageDetail;
    if (isEmpty(detail)) {
      this.creditAgain();
      return void this.applyLate();
    }
    this.landingPage.set(detail);
    this.campaignEventsService.landingPage = false;
    this.campaignEventsService.landingPageDetail = {};

    if (detail.payerId) this.cart.setPayerId(detail.payerId);
    if (detail.code) void this.savePromoCode(detail.code);
    if (!goesOn && (detail.header || detail.paragraph || detail.imgLink)) void this.welcome(detail);
  }

  /**
   * Waits for the details if the booking has begun without them, and asks the customer what to do if they can't be
   * loaded.
   */
  private async applyLate(): Promise<void> {
    const { missing } = this.details;
    if (!missing) return;
    const detail = await missing.answer;
    // If the customer has left the page, the next booking applies the details.
    if (this.destroyRef.destroyed) return;
    // The customer is already booking, so a welcome would only interrupt.
    if (detail) return this.apply(true);
    const buttons = { primary: 'Try again', secondary: 'Book without it' };
    const isWanted = await openErrorDialog(this.modal, notLoaded, buttons);
    if (this.destroyRef.destroyed) return;
    if (isWanted) void this.details.load(missing.page);
    else this.details.missing = null;
    await this.applyLate();
  }

  /** Names the landing page as the referrer again: after a reload, only the booking still knows it. */
  private creditAgain(): void {
    const { id, partnerId } = this.landingPage() ?? {};
    if (!id) return;
    this.campaignEventsService.landingPageDetailId = id;
    this.campaignEventsService.partnerId = partnerId;
  }

  private async savePromoCode(promoCode: string): Promise<void> {
    const user = this.userService.user();
    const reply = await replyOf(this.userService.sendPromoCode(promoCode, COMPONENT, user));
    if (!reply.responseCode) this.promoCodes.store(promoCode);
    // The customer may have chosen services before the details came.
    if (isDone(reply) && !this.destroyRef.destroyed) await this.cart.confirmPrice();
  }

  private async welcome(detail: LandingPageDetail): Promise<void> {
    const code = await this.modal.load(() => import('./landing-page-modal.component'));
    if (!code) return;
    await openComponentDialog(this.modal, code.LandingPageModalComponent, {
      title: detail.header || 'Welcome',
      inputs: { landingPageDetail: detail },
      closeOn: ({ started }) => [started],
      disableClose: true,
    });
  }
}
