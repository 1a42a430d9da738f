import { inject, Service } from '@angular/core';
import { faWrench } from '@fortawesome/free-solid-svg-icons/faWrench';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { SubsidiaryReferralComponent, SubsidiaryServiceability } from './subsidiary-referral.component';

const COMPONENT = 'subsidiary-service';

/** Finds partners for zip codes that we don't serve. */
@Service()
export class SubsidiaryService {
  private readonly userService = inject(UserService);
  private readonly modal = inject(VidadiModalService);

  /** Returns which partners serve the zip code. If one of the checks fails, it returns none. */
  async subsidiaryServiceability(zip: string): Promise<SubsidiaryServiceability> {
    const replies = await Promise.all([
      answerOf(this.userService.fxServiceableZip({ zip }, COMPONENT)),
      answerOf(this.userService.qbServiceableLocation({ zip }, COMPONENT)),
    ]);
    const [fxServiceable, qbServiceable] = replies.map(
      (reply) => !replies.includes(null) && reply?.responseCode === RESPONSE_CODE.SUCCESS,
    );
    return { fxServiceable, qbServiceable };
  }

  /** Offers the partner who serves the zip code, if the visitor is still asking about it. */
  async offer(zip: string, isStillAsked: () => boolean): Promise<void> {
    const serviceability = await this.subsidiaryServiceability(zip);
    const isServed = serviceability.fxServiceable || serviceability.qbServiceable;
    if (!isServed || !isStillAsked()) return;
    await openComponentDialog(this.modal, SubsidiaryReferralComponent, {
      title: 'Booking Options',
      icon: faWrench,
      inputs: { serviceability },
      closeOn: ({ closeEvent }) => [closeEvent],
    });
  }
}
