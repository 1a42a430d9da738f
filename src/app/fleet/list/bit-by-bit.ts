import { afterRenderEffect, computed, linkedSignal, Signal } from '@angular/core';

/**
 * The part of a list to draw, which grows by a few rows at a time. Drawing all rows at once would block the page. It
 * begins again whenever `restart` changes.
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
