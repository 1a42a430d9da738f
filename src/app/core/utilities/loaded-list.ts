import { signal } from '@angular/core';
import { LatestQuestion } from './latest-question';

type Change<T> = (records: readonly T[]) => readonly T[];

/**
 * Holds a list from the backend, or null until it has been loaded. Changes that are made while it is being loaded are
 * repeated on the answer, which may not include them yet.
 */
export class LoadedList<T> {
  private readonly list = signal<readonly T[] | null>(null);
  private readonly questions = new LatestQuestion();
  private changes: readonly Change<T>[] = [];

  readonly records = this.list.asReadonly();

  /**
   * Loads the list. Returns false if that failed, and then the former list stays. If a newer question has been asked
   * meanwhile, the answer is ignored.
   */
  async load(ask: () => Promise<readonly T[] | null>): Promise<boolean> {
    const isNewest = this.questions.ask();
    this.changes = [];
    const answer = await ask();
    if (!isNewest()) return true;
    if (answer) this.list.set(this.changes.reduce((records, change) => change(records), answer));
    return !!answer;
  }

  change(change: Change<T>): void {
    this.changes = [...this.changes, change];
    this.list.update((records) => records && change(records));
  }

  /** Sets the list without asking the backend, or clears it. */
  set(records: readonly T[] | null): void {
    this.questions.ask();
    this.list.set(records);
  }
}
