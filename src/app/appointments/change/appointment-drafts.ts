import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Visit } from '../../core/records/job';
import { AuthService } from '../../core/session/auth.service';
import { storeInTab, restoreFromTab } from '../../core/utilities/tab-record';

/** The values of the page's form. */
export interface EnteredDetails {
  readonly locationId: number | null;
  readonly type: string;
  readonly notes: string;
  readonly keyDetails: string;
  readonly paymentMethodId: number | null;
  readonly externalId: string;
  readonly authorization: string;
}

/** What the customer has entered for an appointment and not saved yet. */
interface Draft {
  readonly entered: EnteredDetails;
  readonly chosenTime?: number;
}

interface StoredDraft extends Draft {
  readonly visit: string;
}

const STORED = 'appointmentDraft';

/** Identifies one version of an appointment. If the appointment is changed elsewhere, the draft no longer fits. */
const nameOf = ({ id, updateDate }: Visit) => `${id} of ${updateDate}`;

/**
 * Keeps the draft of the open appointment: for a reload of the page, and for a customer whose session ends by itself,
 * until that customer has signed in again.
 */
@Service()
export class AppointmentDrafts {
  private open: StoredDraft | null = null;
  private interrupted: StoredDraft | null = null;

  constructor() {
    inject(AuthService)
      .departures.pipe(takeUntilDestroyed())
      .subscribe(() => (this.interrupted = null));
  }

  store(visit: Visit, draft: Draft): void {
    this.open = { ...draft, visit: nameOf(visit) };
    storeInTab(STORED, this.open);
  }

  restore(visit: Visit): Draft | null {
    const stored = this.interrupted ?? restoreFromTab<StoredDraft>(STORED);
    this.interrupted = null;
    return stored?.visit === nameOf(visit) ? stored : null;
  }

  /** To be called when the page is left. `isInterrupted` says that the customer has to sign in again first. */
  leave(isInterrupted: boolean): void {
    this.interrupted = isInterrupted ? this.open : null;
    this.open = null;
    storeInTab(STORED, null);
  }
}
