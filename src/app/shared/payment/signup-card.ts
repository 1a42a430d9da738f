import type { ErrorRecord } from '../errors/error-record';
import { CardForm } from './card-form';

/** The card of somebody who signs up. If several callers need its fields at the same time, they are loaded only once. */
export abstract class SignupCard {
  readonly form = new CardForm();
  private preparation: Promise<ErrorRecord | null> | null = null;

  /** Lets the gateway create its fields. Returns the error to show if this fails, or null. */
  prepare(): Promise<ErrorRecord | null> {
    this.preparation ??= this.createFields().finally(() => (this.preparation = null));
    return this.preparation;
  }

  protected abstract createFields(): Promise<ErrorRecord | null>;
}
