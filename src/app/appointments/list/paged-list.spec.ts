import { PagedList } from './paged-list';

describe('PagedList', () => {
  /** Returns a list whose backend has these entries and sends two of them at a time. */
  const listOf = (stored: number[], isShown?: (entry: { id: number }) => boolean) => {
    const fetch = vi.fn((start: number, limit: number) =>
      Promise.resolve<readonly { id: number }[] | null>(
        stored.slice(start, start + limit).map((id) => ({ id })),
      ),
    );
    return { fetch, list: new PagedList(2, fetch, isShown) };
  };
  const ids = ({ entries }: PagedList<{ readonly id: number }>) => entries().map(({ id }) => id);

  it('skips no entry after a page that could not be loaded', async () => {
    const { list, fetch } = listOf([1, 2, 3, 4]);
    await list.loadMore();
    fetch.mockResolvedValueOnce(null);
    expect(await list.loadMore()).toBe(false);
    expect(list.endReached()).toBe(false);

    expect(await list.loadMore()).toBe(true);
    expect(ids(list)).toEqual([1, 2, 3, 4]);
    expect(list.endReached()).toBe(true);
  });

  it('skips no entry when another one is removed, before or while a page is loaded', async () => {
    const stored = [1, 2, 3, 4, 5, 6, 7];
    const { list } = listOf(stored);
    const remove = (id: number) => {
      stored.splice(stored.indexOf(id), 1);
      list.remove(id);
    };
    await list.loadMore();
    remove(1);
    await list.loadMore();
    expect(ids(list)).toEqual([2, 3, 4]);

    const loading = list.loadMore();
    remove(2);
    await loading;
    expect(ids(list)).toEqual([3, 4, 5, 6]);
  });

  it('skips no entry when others have left the list elsewhere', async () => {
    const stored = [1, 2, 3, 4, 5, 6, 7, 8];
    const { list } = listOf(stored);
    await list.loadMore();
    await list.loadMore();
    stored.splice(0, 3);
    await list.loadMore();
    expect(ids(list)).toEqual([1, 2, 3, 4, 5]);
    await list.loadMore();
    stored.splice(1, 3);
    await list.loadMore();
    expect(ids(list)).toEqual([1, 2, 3, 4, 5, 6, 7, 8]);
    expect(list.endReached()).toBe(true);
  });

  it('loads pages until there is an entry to show, and shows none twice', async () => {
    const stored = [1, 3, 5, 6, 8];
    const { list } = listOf(stored, ({ id }) => id % 2 === 0);
    await list.loadMore();
    expect(ids(list)).toEqual([6]);

    stored.unshift(10);
    await list.loadMore();
    expect(ids(list)).toEqual([6, 8]);
    expect(list.endReached()).toBe(true);
  });
});
