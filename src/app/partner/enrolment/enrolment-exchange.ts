import { DestroyRef, inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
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

/** Sends the requests of an enrolment, and stops it if the visitor has left. */
@Service({ autoProvided: false })
export class EnrolmentExchange {
  private readonly requests = inject(EnrolmentRequests);
  private readonly member = inject(NewMember);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly log = inject(PartnerSignup).programme.log;

  async ask<Reply extends ApiResponse>(request: Observable<Reply>): Promise<Partial<Reply>> {
    this.checkPresence();
    return replyOf(request);
  }

  /** Stops the enrolment if the visitor has left the page or signed in elsewhere. */
  checkPresence(): void {
    if (this.destroyRef.destroyed || this.authService.loggedIn()) throw new SignupStopped({});
  }

  /** Loads the contents of the new account. Returns null if they could not be loaded. */
  async readAccount(userId = this.member.progress().userId ?? 0): Promise<UserData | null> {
    return (await this.ask(this.requests.getAccount({ userId }))).user ?? null;
  }

  track(label: string, request: LoggedRequest, sent: object, category = this.log.signup): void {
    this.eventTrackingService.trackEvent(pageEvent(USER_EVENT_TYPE.SUBMIT, category, label, request, sent));
  }

  /** Records a failure, and returns the error that ends the enrolment. */
  failed(request: LoggedRequest, sent: object, reason: ErrorRecord = {}): SignupStopped {
    this.track('error', request, sent);
    return new SignupStopped(reason);
  }
}
