import { computed, Signal } from '@angular/core';

const LONGEST_LIST = 30;

/** One entry of a selector's list. */
export interface SearchItem<Item> {
  readonly value: Item;
  readonly display: string;
}

/** Contains the records that a selector offers, and decides how they are shown. */
export abstract class SearchDataSource<Item> {
  protected abstract readonly records: Signal<readonly Item[] | null | undefined>;

  private readonly items = computed(() =>
    (this.records() ?? [])
      .map((value): SearchItem<Item> => ({ value, display: this.displayValue(value) }))
      .filter(({ display }) => display),
  );

  abstract displayValue(record: Item): string;

  /** Returns the first entries that contain the text. */
  search(text: string): readonly SearchItem<Item>[] {
    const wanted = text.toLowerCase();
    return this.items()
      .filter((item) => this.isWanted(item, wanted))
      .slice(0, LONGEST_LIST);
  }

  /** Whether the entry contains the text, which is in lower case. */
  protected isWanted({ display }: SearchItem<Item>, wanted: string): boolean {
    return display.toLowerCase().includes(wanted);
  }
}
