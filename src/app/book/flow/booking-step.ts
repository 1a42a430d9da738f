import { signal, Signal } from '@angular/core';
import type { ErrorRecord } from '../../shared/errors/error-record';
import type { StepName } from './step-names';

/** What went wrong, for the card of this step or of the one that it names, which then has to be completed again. */
export interface StepError extends Pick<ErrorRecord, 'header' | 'message'> {
  readonly step?: StepName;
}

/** Done; not done, and the step itself shows why; or an error to show. */
export type StepOutcome = boolean | StepError;

export const genericError: StepError = {
  header: 'Oops!',
  message: 'Something went wrong. Please try again.',
};

/**
 * One step of a booking, whichever page shows it. It reads what it needs from the cart and keeps only what is being
 * entered. The page around it shows its title, its buttons and its errors.
 */
export abstract class BookingStep {
  /** Whether its main button can be pressed. */
  readonly ready: Signal<boolean> = signal(true);

  /** It asks about a service that is not in the cart yet. Photos can show what that is about. */
  readonly describesService: Signal<boolean> = signal(false);

  /** What is being entered, for the same step when it opens again. No card and no password. */
  draft(): unknown {
    return undefined;
  }

  /** What the main button does. Fields that are missing show their errors, and the step is not done. */
  abstract complete(): Promise<StepOutcome>;

  /** A step with pages of its own goes back by one of them. False when it stands at the first. */
  back(): boolean {
    return false;
  }
}
