import { signal, Signal } from '@angular/core';
import type { ErrorRecord } from '../../shared/errors/error-record';
import type { StepName } from './step-names';

/** An error to show on the card of this step, or of the named one, which then has to be completed again. */
export interface StepError extends Pick<ErrorRecord, 'header' | 'message'> {
  readonly step?: StepName;
}

/** True if the step is complete, false if it isn't and shows why itself, or an error to show. */
export type StepOutcome = boolean | StepError;

export const genericError: StepError = {
  header: 'Oops!',
  message: 'Something went wrong. Please try again.',
};

/**
 * A step of a booking, on whichever page. It begins with what the cart holds, and only keeps what is being entered. The
 * page around it shows its title, its buttons and its errors.
 */
export abstract class BookingStep {
  /** Whether its main button can be pressed. */
  readonly ready: Signal<boolean> = signal(true);

  /** Whether it asks about a service that is not in the cart yet, of which the customer may add photos. */
  readonly describesService: Signal<boolean> = signal(false);

  /**
   * What the customer has entered and the cart doesn't hold, for when the step is opened again. Undefined as long as both
   * say the same: leaving a complete step with a draft sends requests. Never a card or a password.
   */
  draft(): unknown {
    return undefined;
  }

  /** Whether it shows something that no draft can hold, and that is lost unless `saveChange` is called. */
  hasUnsavedInput(): boolean {
    return false;
  }

  /** The action of the main button. If fields are missing, they show errors and the step is not complete. */
  abstract complete(): Promise<StepOutcome>;

  /** Puts what was changed into the cart when the customer leaves without the main button. Never books anything. */
  saveChange(): Promise<StepOutcome> {
    return this.complete();
  }

  /** Goes back one page within the step. False if it shows its first page. */
  back(): boolean {
    return false;
  }
}
