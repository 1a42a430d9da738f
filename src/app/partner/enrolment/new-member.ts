import { inject, Service, signal } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { AuthService } from '../../core/session/auth.service';
import type { LoginCredentials } from '../../core/session/sign-in-result';
import type { ServicePlace } from './enrolment-data';
import { EnrolmentRequests } from './enrolment-requests';

/** Something that was saved for the account, as it was sent. */
interface Kept<T> {
  readonly id: number;
  readonly sent: T;
}

/** How far an enrolment has come. */
export interface Progress {
  /** Of an account that was asked for without an answer: it may be there all the same. */
  readonly credentials?: LoginCredentials;
  readonly email?: string;
  readonly userId?: number;
  readonly paymentMethodId?: number;
  readonly vehicle?: Kept<Vehicle>;
  readonly place?: Kept<ServicePlace>;
  /** What else was asked for without an answer, by the name of the id that the reply would have had. */
  readonly unanswered?: readonly string[];
  readonly isEnrolled?: boolean;
}

/**
 * The account of somebody who is enrolling. An e-mail address gets one only once, so this outlives the page: whoever
 * goes back to choose another plan goes on with what is there.
 */
@Service()
export class NewMember {
  private readonly requests = inject(EnrolmentRequests);
  private readonly current = signal<Progress>({});
  readonly progress = this.current.asReadonly();
  private lastAttempt: Promise<void> = Promise.resolve();

  constructor() {
    // The next user of this device is somebody else.
    inject(AuthService).userChanges.subscribe(() => this.forget());
  }

  keep(progress: Progress): void {
    this.current.update((current) => ({ ...current, ...progress }));
  }

  /** One attempt after the other: of a page that was left, a request may still be on its way. */
  inTurn(attempt: () => Promise<void>): Promise<void> {
    this.lastAttempt = this.lastAttempt.then(attempt, attempt);
    return this.lastAttempt;
  }

  forget(): void {
    this.current.set({});
    this.requests.token = '';
  }
}
