import { inject, Service, signal } from '@angular/core';
import type { UserData } from '../../core/records/user-data';
import { AuthService } from '../../core/session/auth.service';
import { EnrolmentRequests } from './enrolment-requests';

/** How far an enrolment has come. */
export interface Progress {
  readonly email?: string;
  readonly userId?: number;
  /** What the account holds, as far as this client has heard: vehicles and places as they were entered. */
  readonly account: UserData;
  /** The card that was entered for the membership is in the account. */
  readonly hasCard?: boolean;
}

/**
 * The account of somebody who is enrolling. An e-mail address gets one only once, so this outlives the page: whoever
 * goes back to choose another plan goes on with what is there.
 */
@Service()
export class NewMember {
  private readonly requests = inject(EnrolmentRequests);
  private readonly current = signal<Progress>({ account: {} });
  readonly progress = this.current.asReadonly();
  private lastAttempt: Promise<unknown> = Promise.resolve();

  constructor() {
    // The next user of this device is somebody else.
    inject(AuthService).userChanges.subscribe(() => this.forget());
  }

  keep(progress: Partial<Progress>): void {
    this.current.update((current) => ({ ...current, ...progress }));
  }

  /** The account holds something new. */
  hold(added: UserData): void {
    this.keep({ account: { ...this.progress().account, ...added } });
  }

  /** One attempt after the other: of a page that was left, a request may still be on its way. */
  inTurn<Outcome>(attempt: () => Promise<Outcome>): Promise<Outcome> {
    const turn = this.lastAttempt.then(attempt, attempt);
    this.lastAttempt = turn;
    return turn;
  }

  forget(): void {
    this.current.set({ account: {} });
    this.requests.token = '';
  }
}
