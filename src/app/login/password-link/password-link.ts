import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { AuthService } from '../../core/session/auth.service';
import { leaveWithUser } from '../../core/session/leave-with-user';
import { UserService } from '../../core/user/user.service';
import { restoreFromTab, storeInTab } from '../../core/utilities/tab-record';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { withPatience } from '../../platform/patience';
import type { OpenedLink } from './password-link.guard';

/**
 * The result of opening a link: its session was taken over ("replaced"), its owner was already signed in ("kept"), the
 * link is old or used ("expired"), or it could not be checked ("failed").
 */
export type LinkAnswer = 'replaced' | 'kept' | 'expired' | 'failed';

/** Notes that this tab has exchanged a link, for a reload: the backend may accept the link only once. */
interface AcceptedLink {
  readonly linkId: string;
  readonly userId: number | null;
  readonly answer: LinkAnswer;
}

const STORED = 'acceptedLink';

/**
 * Handles the link that somebody has opened from an e-mail to choose a password. No password is sent until the backend
 * has exchanged the link's token for a session. Each such page provides its own instance.
 */
@Injectable()
export class PasswordLink {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly credentials = inject(CredentialStore);
  private readonly destroyRef = inject(DestroyRef);
  private readonly link = inject(ActivatedRoute).snapshot.data['link'] as OpenedLink | null;

  /** Empty when the page was opened without a link. */
  readonly token = this.link?.token ?? '';
  private answer?: Promise<LinkAnswer>;
  private isExchanged = false;

  constructor() {
    // The next user must not see what has been entered here. Before the exchange the page belongs to no user: an old
    // session may end or be replaced. But after a sign-out, which removes the link, the page has to close.
    leaveWithUser(() => !this.link || this.isExchanged || !this.credentials.hasEntry(this.link.id));
  }

  /** Exchanges the token. Later calls give the same answer, unless the exchange has failed: then it is tried again. */
  async open(): Promise<LinkAnswer> {
    this.answer ??= this.exchange();
    const answer = await this.answer;
    if (answer === 'failed') this.answer = undefined;
    return answer;
  }

  private async exchange(): Promise<LinkAnswer> {
    const accepted = restoreFromTab<AcceptedLink>(STORED);
    const isAccepted =
      accepted?.linkId === this.link?.id && accepted?.userId === this.authService.getUserIdFromToken();
    if (accepted && isAccepted && this.authService.loggedIn()) return this.accept(accepted.answer);
    const stillWanted = this.authService.watchSignIns();
    try {
      const request = this.authService.authenticateToken({ token: this.token, tokenType: 'reset' });
      const [reply] = await Promise.all([
        firstValueFrom(request.pipe(takeUntilDestroyed(this.destroyRef))),
        withPatience(this.authService.settled()),
      ]);
      // A late answer must not sign in somebody who has left the page. In the phone app a newer link signs its user in
      // before that.
      const isWanted = stillWanted() && !this.destroyRef.destroyed;
      switch (reply.responseCode) {
        case RESPONSE_CODE.SUCCESS:
          return reply.token && isWanted ? await this.takeOver(reply.token) : 'failed';
        case RESPONSE_CODE.INVALID_VALUE:
        case RESPONSE_CODE.ACCESS_DENIED:
          return 'expired';
        default:
          return 'failed';
      }
    } catch {
      return 'failed';
    }
  }

  private async takeOver(token: string): Promise<LinkAnswer> {
    const replaced = await this.authService.replaceCurrentToken(token);
    if (replaced) this.userService.clearUserData();
    return this.accept(replaced ? 'replaced' : 'kept');
  }

  private accept(answer: LinkAnswer): LinkAnswer {
    this.isExchanged = true;
    const userId = this.authService.getUserIdFromToken();
    storeInTab(STORED, { linkId: this.link?.id ?? '', userId, answer } satisfies AcceptedLink);
    return answer;
  }
}
