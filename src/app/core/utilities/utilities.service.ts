import { Service } from '@angular/core';
import { belongsToCredentials } from '../../platform/credentials/credential-store';
import { isEmpty } from './emptiness';
import { consoleLog } from '../../platform/log';
import type { StoredKey } from './stored-keys';

type TextStore = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/** The phone app reads the client's texts under this prefix, as JSON. */
const mirrorPrefix = 'flutter.';

/**
 * Stores texts on this device, by key, so that they survive a reload. They are in the browser's local storage, or else
 * in its session storage, or else only in memory until the page is closed.
 */
@Service()
export class UtilitiesService {
  private store: TextStore | undefined;

  getLocal(key: StoredKey): string | null {
    this.store ??= usableBrowserStore();
    return this.store?.getItem(key) ?? null;
  }

  setLocal(key: StoredKey, value: string | number | boolean | null): void {
    this.write(key, String(value));
    if (value !== null) this.write(mirrorPrefix + key, JSON.stringify(value));
  }

  /** Reads a value that is stored as JSON. Returns null if there is none, and `unreadable` if the text is damaged. */
  getRecord<T>(key: StoredKey, unreadable: T | null = null): T | null {
    try {
      return JSON.parse(this.getLocal(key) ?? 'null') as T | null;
    } catch (error) {
      consoleLog(error);
      return unreadable;
    }
  }

  setRecord(key: StoredKey, value: unknown): void {
    this.setLocal(key, JSON.stringify(value));
  }

  removeLocal(key: StoredKey): void {
    for (const store of this.allStores()) {
      store.removeItem(key);
      store.removeItem(mirrorPrefix + key);
    }
  }

  /** Removes everything but the given keys, one by one: other tabs must find their credentials at any moment. */
  clearStorage(kept: readonly StoredKey[] = []): void {
    const stays = new Set(kept.flatMap((key) => [key, mirrorPrefix + key]));
    for (const store of this.allStores()) {
      const keys = store instanceof MemoryStore ? store.keys() : Object.keys(store);
      for (const key of keys) if (!stays.has(key) && !belongsToCredentials(key)) store.removeItem(key);
    }
  }

  private write(key: string, text: string): void {
    const store = this.chosenStore();
    // Writing a large fleet's record is slow, and every page stores the record again.
    if (store.getItem(key) === text) return;
    try {
      store.setItem(key, text);
    } catch {
      // The storage is full. The former value may belong to another user, so it must be removed.
      store.removeItem(key);
    }
  }

  /** If a storage is full, new values go elsewhere, but it may still contain older ones. */
  private allStores(): readonly TextStore[] {
    return [this.chosenStore(), ...browserStores.flatMap((store) => storeOf(store) ?? [])];
  }

  private chosenStore(): TextStore {
    return (this.store ??= usableBrowserStore() ?? new MemoryStore());
  }
}

const browserStores: readonly (() => TextStore)[] = [() => localStorage, () => sessionStorage];

function usableBrowserStore(): TextStore | undefined {
  return browserStores.map(storeOf).find((store) => store && isUsable(store));
}

/** A browser that forbids storage already throws when the store is looked up. */
function storeOf(store: () => TextStore): TextStore | undefined {
  try {
    return store();
  } catch {
    return undefined;
  }
}

function isUsable(store: TextStore): boolean {
  try {
    store.setItem('test', '1');
    store.removeItem('test');
    return true;
  } catch {
    return false;
  }
}

class MemoryStore implements TextStore {
  private readonly texts = new Map<string, string>();

  getItem(key: string): string | null {
    const text = this.texts.get(key);
    return isEmpty(text) ? null : text;
  }

  setItem(key: string, text: string): void {
    this.texts.set(key, text);
  }

  removeItem(key: string): void {
    this.texts.delete(key);
  }

  keys(): readonly string[] {
    return [...this.texts.keys()];
  }
}
