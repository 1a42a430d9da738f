import { signal, Signal } from '@angular/core';
import type { ErrorRecord } from '../../shared/errors/error-record';
import type { StepName } from './step-names';

/**
 * An error to show on the card of this step or, if `step` is set, of that one. The customer then has to complete that
 * step again.
 */
export interface StepError extends Pick<ErrorRecord, 'header' | 'message'> {
  readonly step?: StepName;
}

/**
 * True if the step is complete, and `book` if the cart can be booked now. False if the step isn't complete, and shows the
 * reason itself. Otherwise the error to show.
 */
export type StepOutcome = boolean | 'book' | StepError;

export const genericError: StepError = {
  header: 'Oops!',
  message: 'Something went wrong. Please try again.',
};

/**
 * A step of a booking, on any page. It shows what was picked here since the cart last took it or, without a pick, what
 * the cart holds, and otherwise a proposal. The page around it shows the title, the buttons and the errors.
 */
export abstract class BookingStep {
  /** Whether the main button can be pressed. */
  readonly ready: Signal<boolean> = signal(true);

  /** Whether the step asks about a service that is not in the cart yet. The customer can already add photos of it. */
  readonly describesService: Signal<boolean> = signal(false);

  /** Whether the step shows a new card, which can't be a pick and would be lost without a call of `saveChange`. */
  readonly hasCard: Signal<boolean> = signal(false);

  /** Runs at once when the main button is pressed: from then on, what the step has only proposed counts as picked. */
  accept(): void {
    // Most steps propose nothing.
  }

  /** The action of the main button. If fields are missing, they show errors and the step is not complete. */
  abstract complete(): Promise<StepOutcome>;

  /** Saves a change into the cart when the customer leaves the step without its main button. It never books anything. */
  saveChange(): Promise<StepOutcome> {
    return this.complete();
  }

  /** Goes back one page within the step. Returns false on its first page. */
  back(): boolean {
    return false;
  }
}
