import { inject, Service, signal } from '@angular/core';
import type { UserData } from '../../core/records/user-data';
import { AuthService } from '../../core/session/auth.service';
import { EnrolmentRequests } from './enrolment-requests';

/** How far an enrolment has come. */
export interface Progress {
  readonly email?: string;
  readonly userId?: number;
  /** The cards, vehicles and places in the account, as they were entered. */
  readonly account: UserData;
  /** Nobody knows whether the last addition has arrived. The next attempt reads the account again. */
  readonly isUnclear?: boolean;
  /** Whether the card that pays for the membership is the account's default. */
  readonly hasCard?: boolean;
  /** How many cards could not be charged for the membership. */
  readonly declinedCards?: number;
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

  open(account: Progress): void {
    this.current.set(account);
  }

  /** Notes how far the enrolment has come. A late reply for an account that the visitor has left changes nothing. */
  update(userId: number, progress: Partial<Progress>): void {
    if (userId === this.progress().userId) this.current.update((current) => ({ ...current, ...progress }));
  }

  /** Notes something that has been saved in the account. */
  noteSaved(userId: number, added: UserData): void {
    this.update(userId, { account: { ...this.progress().account, ...added } });
  }

  /** Notes that the card could not be charged, so that another one has to be entered. */
  noteDeclined(userId: number): void {
    const { declinedCards = 0 } = this.progress();
    this.update(userId, { hasCard: false, declinedCards: declinedCards + 1 });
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
    // The next account doesn't have to wait for requests about this one.
    this.lastAttempt = Promise.resolve();
  }
}
