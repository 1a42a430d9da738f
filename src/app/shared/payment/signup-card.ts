import type { ErrorRecord } from '../errors/error-record';
import { CardForm } from './card-form';

/** The card of somebody who signs up. Callers that need its fields at the same time share one preparation. */
export abstract class SignupCard {
  readonly form = new CardForm();
  private preparation: Promise<ErrorRecord | null> | null = null;

  /** Has the gateway fill in its fields. Answers the error to show if it refuses. */
  prepare(): Promise<ErrorRecord | null> {
    this.preparation ??= this.createFields().finally(() => (this.preparation = null));
    return this.preparation;
  }

  protected abstract createFields(): Promise<ErrorRecord | null>;
}
