import { signal } from '@angular/core';

type Fetch<Entry> = (start: number, limit: number) => Promise<readonly Entry[] | null>;

/** A list that the backend sends page by page, as far as it has been loaded. */
export class PagedList<Entry extends { readonly id: number }> {
  private readonly shownEntries = signal<readonly Entry[]>([]);
  private readonly hasEnded = signal(false);
  private readonly isLoading = signal(false);
  /** The place of the next page in the backend's list. */
  private start = 0;
  /** The ids of all entries that the backend has sent, and of the one that begins the next page. */
  private readonly sent = new Set<number>();
  private nextId?: number;

  readonly entries = this.shownEntries.asReadonly();
  readonly endReached = this.hasEnded.asReadonly();
  readonly busy = this.isLoading.asReadonly();

  constructor(
    private readonly pageSize: number,
    /** Returns null if the page could not be loaded. */
    private readonly fetch: Fetch<Entry>,
    private readonly isShown: (entry: Entry) => boolean = () => true,
  ) {}

  /** Adds the next entries. Returns false if they could not be loaded; another call tries again. */
  async loadMore(): Promise<boolean> {
    if (this.busy()) return true;
    this.isLoading.set(true);
    const isLoaded = await this.loadPages();
    this.isLoading.set(false);
    return isLoaded;
  }

  update(id: number, change: (entry: Entry) => Entry): void {
    this.shownEntries.update((entries) => entries.map((entry) => (entry.id === id ? change(entry) : entry)));
  }

  replace(entry: Entry): void {
    this.update(entry.id, () => entry);
  }

  /** Removes an entry that the backend has also removed from its list. */
  remove(id: number): void {
    this.shownEntries.update((entries) => entries.filter((entry) => entry.id !== id));
    this.start--;
  }

  /** Loads pages until there is something new to show. */
  private async loadPages(): Promise<boolean> {
    const known = this.entries().map(({ id }) => id);
    const follows = (page: readonly Entry[]) =>
      page.some(({ id }) => id === this.nextId) || (!!page[0] && this.sent.has(page[0].id));
    while (!this.endReached()) {
      const { start, pageSize } = this;
      // One entry more than a page holds shows whether there is a next page.
      const found = await this.fetch(start, pageSize + 1);
      if (!found) return false;
      // If an entry was removed in the meantime, all later ones have moved up, and this page has to be loaded again.
      if (start !== this.start) continue;
      // Entries may also have left the list elsewhere. Then this page doesn't follow the last one, and the search goes
      // back until it finds an entry that is known.
      if (start > 0 && !follows(found)) {
        this.start = Math.max(0, start - pageSize);
        continue;
      }

      found.slice(0, pageSize).forEach(({ id }) => this.sent.add(id));
      this.nextId = found.at(pageSize)?.id;
      this.start += Math.min(found.length, pageSize);
      this.hasEnded.set(found.length <= pageSize);
      const added = found
        .slice(0, pageSize)
        .filter((entry) => this.isShown(entry) && !known.includes(entry.id));
      this.shownEntries.update((entries) => [...entries, ...added]);
      if (added.length > 0) break;
    }
    return true;
  }
}

/** A list whose entries may be of any kind. */
export type AnyPagedList = Pick<
  PagedList<{ readonly id: number }>,
  'entries' | 'endReached' | 'busy' | 'loadMore'
>;
