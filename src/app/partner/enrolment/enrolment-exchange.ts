import { DestroyRef, inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { ApiResponse } from '../../core/requests/api-response';
import { replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import type { LoggedRequest } from '../../core/tracking/user-event';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { SignupStopped } from '../../shared/errors/signup-stopped';
import { PartnerSignup } from '../signup/partner-signup';
import { EnrolmentRequests } from './enrolment-requests';
import { NewMember } from './new-member';

/** How the steps of an enrolment talk to the backend: never after the page was left, and nothing twice. */
@Service({ autoProvided: false })
export class EnrolmentExchange {
  private readonly requests = inject(EnrolmentRequests);
  private readonly member = inject(NewMember);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly log = inject(PartnerSignup).programme.log;

  /** Whoever has left the page, or signed in elsewhere, is taken no further. */
  ask<Reply extends ApiResponse>(request: Observable<Reply>): Promise<Partial<Reply>> {
    if (this.destroyRef.destroyed || this.authService.loggedIn()) throw new SignupStopped({});
    return replyOf(request);
  }

  /**
   * Sends what must not be done twice. When the answer gets lost, the account itself tells whether it was done: `find`
   * answers the id there that the reply would have had under `name`.
   */
  async once<Answer extends ApiResponse>(
    request: Observable<Answer>,
    name: string,
    find: (account: UserData) => number | undefined,
  ): Promise<Partial<Answer>> {
    const lookFor = async () => {
      const id = find(await this.readAccount());
      this.member.keep({ unanswered: this.unanswered().filter((other) => other !== name) });
      return id ? ({ responseCode: RESPONSE_CODE.SUCCESS, [name]: id } as unknown as Answer) : null;
    };
    const earlier = this.unanswered().includes(name) ? await lookFor() : null;
    if (earlier) return earlier;
    const reply = await this.ask(request);
    if (reply.responseCode) return reply;
    this.member.keep({ unanswered: [...this.unanswered(), name] });
    return (await lookFor()) ?? {};
  }

  track(label: string, request: LoggedRequest, sent: object, category = this.log.signup): void {
    this.eventTrackingService.trackEvent(pageEvent(USER_EVENT_TYPE.SUBMIT, category, label, request, sent));
  }

  /** Records the failure, and answers what ends the enrolment. */
  failed(request: LoggedRequest, sent: object, reason: ErrorRecord = {}): SignupStopped {
    this.track('error', request, sent);
    return new SignupStopped(reason);
  }

  private unanswered(): readonly string[] {
    return this.member.progress().unanswered ?? [];
  }

  private async readAccount(): Promise<UserData> {
    const { userId = 0 } = this.member.progress();
    const { user } = await this.ask(this.requests.getAccount({ userId }));
    // Nobody knows yet, so it isn't sent again either.
    if (!user) throw new SignupStopped({});
    return user;
  }
}
