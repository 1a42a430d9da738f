/**
 * Keeps records in a map by id and numbers new ones itself, while this type adds the id to a
 * record's fields.
 */
export type Saved<T> = T & { readonly id: number };

/** Records of one kind by their id. They are replaced, never changed in place, so a seed can be shared. */
export class Table<T extends { readonly id: number }> {
  readonly #records: Map<number, T>;
  #lastId: number;

  constructor(seed: readonly T[], firstId = 1) {
    this.#records = new Map(seed.map((record) => [record.id, record]));
    // An empty seed with a firstId of 100 gives 99 here, so the first new record gets 100. A seed
    // with the ids 3 and 120 continues at 121.
    this.#lastId = Math.max(firstId - 1, ...this.#records.keys());
  }

  all(): T[] {
    return [...this.#records.values()];
  }

  get(id: number): T | undefined {
    return this.#records.get(id);
  }

  find(test: (record: T) => boolean): T | undefined {
    return this.all().find(test);
  }

  filter(test: (record: T) => boolean): T[] {
    return this.all().filter(test);
  }

  add(fields: Omit<T, 'id'>): T {
    const record = { ...fields, id: ++this.#lastId } as T;
    this.#records.set(record.id, record);
    return record;
  }

  change(id: number, fields: Partial<Omit<T, 'id'>>): T | undefined {
    const record = this.#records.get(id);
    if (!record) return undefined;
    // The id comes last, so that the fields can't move a record away from its key.
    const changed = { ...record, ...fields, id };
    this.#records.set(id, changed);
    return changed;
  }

  remove(id: number): boolean {
    return this.#records.delete(id);
  }
}
