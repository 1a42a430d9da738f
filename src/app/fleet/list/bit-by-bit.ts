import { afterRenderEffect, computed, linkedSignal, Signal } from '@angular/core';

/**
 * As much of a list as is drawn: a few rows at a time, since all of them at once would keep the page from answering. It
 * begins anew whenever `restart` changes.
 */
export function bitByBit<Row>(
  rows: () => readonly Row[],
  atOnce: number,
  restart: () => unknown = () => null,
): Signal<readonly Row[]> {
  const count = linkedSignal({ source: restart, computation: () => atOnce });
  afterRenderEffect(() => {
    if (rows().length > count()) setTimeout(() => count.update((drawn) => drawn + atOnce));
  });
  return computed(() => rows().slice(0, count()));
}
