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
  /** The chosen time, if somebody else has booked it since. */
  readonly takenTime?: number;
  /** The time that came with the quote, if somebody else has booked it since. */
  readonly ownTimeTaken?: number;
  readonly paymentMethodId?: number;
}

interface StoredChoices {
  readonly userId?: number;
  /** The choices by the ids of their quotes. */
  readonly choices: Readonly<Record<number, QuoteChoice>>;
}

const STORED = 'quoteChoices';

/** What a customer has chosen for quotes that are not booked yet. It survives closing the dialog, and a reload. */
@Service()
export class QuoteChoices {
  private readonly userService = inject(UserService);
  private readonly choices = signal(this.beforeReload());

  constructor() {
    inject(AuthService).departures.subscribe(() => this.set({}));
  }

  of(quoteId: number): QuoteChoice {
    return this.choices()[quoteId] ?? {};
  }

  store(quoteId: number, choice: QuoteChoice): void {
    this.set({ ...this.choices(), [quoteId]: { ...this.of(quoteId), ...choice } });
  }

  private set(choices: StoredChoices['choices']): void {
    this.choices.set(choices);
    const stored: StoredChoices = { userId: this.userService.getCurrentUserData().id, choices };
    storeInTab(STORED, stored);
  }

  private beforeReload(): StoredChoices['choices'] {
    const stored = restoreFromTab<StoredChoices>(STORED);
    if (stored?.userId !== this.userService.getCurrentUserData().id) return {};
    // Reading has removed the record. It is stored again for the next reload.
    storeInTab(STORED, stored);
    return stored?.choices ?? {};
  }
}
