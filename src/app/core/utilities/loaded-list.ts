import { signal } from '@angular/core';
import { LatestQuestion } from './latest-question';

type Change<T> = (records: readonly T[]) => readonly T[];

/**
 * A list that the backend is asked for; null until it is known. What has changed since it was asked for is changed in
 * the answer, too, which may not know of it yet.
 */
export class LoadedList<T> {
  private readonly list = signal<readonly T[] | null>(null);
  private readonly questions = new LatestQuestion();
  private changes: readonly Change<T>[] = [];

  readonly records = this.list.asReadonly();

  /** Answers false when there was no answer; what was known stays. One that is overtaken changes nothing. */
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

  /** Without a question: it is known, or forgotten. */
  set(records: readonly T[] | null): void {
    this.questions.ask();
    this.list.set(records);
  }
}
