import type { ErrorRecord } from '../errors/error-record';
import { CardForm } from './card-form';

/** The card of somebody who signs up. Whoever needs its fields at the same time waits for the same ones. */
export abstract class SignupCard {
  readonly form = new CardForm();
  private preparation: Promise<ErrorRecord | null> | null = null;

  /** Has the gateway fill the fields' places on the page. Answers what the visitor is to know if it refuses. */
  prepare(): Promise<ErrorRecord | null> {
    this.preparation ??= this.createFields().finally(() => (this.preparation = null));
    return this.preparation;
  }

  protected abstract createFields(): Promise<ErrorRecord | null>;
}
