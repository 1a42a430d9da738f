import { inject, Service, signal } from '@angular/core';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { storeInTab, restoreFromTab } from '../core/utilities/tab-record';
import type { ChosenSchedule } from '../shared/schedule/service-scheduler.component';

export interface QuoteChoice {
  /** The ids of services that the customer doesn't want now. */
  readonly leftOut?: readonly number[];
  readonly locationId?: number;
  readonly schedule?: ChosenSchedule;
  /** A chosen time that has been taken by somebody else. */
  readonly takenTime?: number;
  /** The same for the time that the quote came with. */
  readonly ownTimeTaken?: number;
  readonly paymentMethodId?: number;
}

interface StoredChoices {
  readonly userId?: number;
  /** By the quotes' ids. */
  readonly choices: Readonly<Record<number, QuoteChoice>>;
}

const STORED = 'quoteChoices';

/** What a customer has chosen for quotes that are not booked yet. It survives closing the dialog, and a reload. */
@Service()
export class QuoteChoices {
  private readonly userService = inject(UserService);
  private readonly choices = signal(this.beforeReload());

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.set({}));
  }

  of(quoteId: number): QuoteChoice {
    return this.choices()[quoteId] ?? {};
  }

  store(quoteId: number, choice: QuoteChoice): void {
    this.set({ ...this.choices(), [quoteId]: { ...this.of(quoteId), ...choice } });
  }

  private set(choices: StoredChoices['choices']): void {
    this.choices.set(choices);
    const kept: StoredChoices = { userId: this.userService.getCurrentUserData().id, choices };
    storeInTab(STORED, kept);
  }

  private beforeReload(): StoredChoices['choices'] {
    const kept = restoreFromTab<StoredChoices>(STORED);
    if (kept?.userId !== this.userService.getCurrentUserData().id) return {};
    // Stored again, for the next reload.
    storeInTab(STORED, kept);
    return kept?.choices ?? {};
  }
}
