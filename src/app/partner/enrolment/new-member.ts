import { inject, Service, signal } from '@angular/core';
import type { UserData } from '../../core/records/user-data';
import { AuthService } from '../../core/session/auth.service';
import { EnrolmentRequests } from './enrolment-requests';

/** How far an enrolment has come. */
export interface Progress {
  readonly email?: string;
  readonly userId?: number;
  /** The vehicles and places in the account, as they were entered. */
  readonly account: UserData;
  /** Whether the card for the membership has been added to the account. */
  readonly hasCard?: boolean;
}

/**
 * Knows the account of a visitor who is enrolling. An e-mail address can only get one account, so this service outlives
 * the page: a visitor who goes back to choose another plan continues with the same account.
 */
@Service()
export class NewMember {
  private readonly requests = inject(EnrolmentRequests);
  private readonly current = signal<Progress>({ account: {} });
  readonly progress = this.current.asReadonly();
  private lastAttempt: Promise<unknown> = Promise.resolve();

  constructor() {
    // The next user of this device must not see the account.
    inject(AuthService).userChanges.subscribe(() => this.clear());
  }

  update(progress: Partial<Progress>): void {
    this.current.update((current) => ({ ...current, ...progress }));
  }

  /** Notes something that has been saved in the account. */
  noteSaved(added: UserData): void {
    this.update({ account: { ...this.progress().account, ...added } });
  }

  /** Runs one attempt after the other, since a page that was left may still have a request under way. */
  inTurn<Outcome>(attempt: () => Promise<Outcome>): Promise<Outcome> {
    const turn = this.lastAttempt.then(attempt, attempt);
    this.lastAttempt = turn;
    return turn;
  }

  clear(): void {
    this.current.set({ account: {} });
    this.requests.token = '';
  }
}
