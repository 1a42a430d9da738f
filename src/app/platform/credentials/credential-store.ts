import { Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge, Observable, Subject } from 'rxjs';
import { protectText, revealText } from './protected-text';

const RECORD = 'credentials';
const ENTRY = `${RECORD}.`;

/** The names under which the identity library stores its values begin like this. */
const LIBRARY = 'CognitoIdentityServiceProvider';

interface StoredCredentials {
  /** The protected text, as the browser stores it. */
  readonly record: string | null;
  readonly values: Map<string, string>;
}

let storedAtStart: StoredCredentials = { record: null, values: new Map() };

/** Reads the stored credentials before the application starts, so that they are there from the first moment. */
export async function loadCredentials(): Promise<void> {
  storedAtStart = await readRecord();
}

/**
 * Returns whether a key is `CredentialStore`'s. If other code removed it, other tabs would take that for a sign-out.
 */
export const belongsToCredentials = (key: string) => key === RECORD || key.startsWith(ENTRY);

/**
 * Stores the session's credentials, encrypted. They survive a reload, and all tabs share them. If the browser cannot
 * encrypt them, they last only until the page is closed.
 *
 * Values that are set at once are written at once, so that other tabs never see only a part of them.
 */
@Service()
export class CredentialStore {
  private values = new Map(storedAtStart.values);
  /** The record that `values` were read from or written to. */
  private record = storedAtStart.record;
  private version = 0;
  private writing: Promise<void> = Promise.resolve();
  private isDecided = false;
  private isTrying = false;
  /** What the credentials are again after a sign-in that fails. */
  private fallback = this.values;
  private readonly unprotectedEntries = new Map<string, string>();
  private readonly changed = new Subject<void>();

  /** Whether the credentials survive the page. Browsers offer their cryptography only to pages that come over HTTPS. */
  readonly outlivesPage = !!(crypto.subtle as SubtleCrypto | undefined);

  /** Emits when another tab or page has changed the credentials: it signed in or out, or renewed them. */
  readonly changes: Observable<void> = this.changed.asObservable();

  constructor() {
    const otherTabWrote = fromEvent<StorageEvent>(window, 'storage').pipe(
      // An event without a key means that the whole storage was emptied, which also signs out.
      filter(({ key }) => key === RECORD || key === null),
    );
    // After "Back", the browser may show this page as it was left, although the user has signed out since.
    const broughtBack = fromEvent<PageTransitionEvent>(window, 'pageshow').pipe(
      filter(({ persisted }) => persisted),
    );
    merge(otherTabWrote, broughtBack)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.followOtherTab());
    // Another tab may have written while the application was starting.
    if (this.isOutdated()) void this.followOtherTab();
  }

  get(key: string): string | null {
    return this.values.get(key) ?? null;
  }

  set(key: string, value: string): void {
    if (this.values.get(key) === value) return;
    this.values.set(key, value);
    this.writing = this.write();
  }

  remove(key: string): void {
    if (this.values.delete(key)) this.writing = this.write();
  }

  /**
   * Call this when somebody has signed in or out here: that counts for all tabs, whatever they write at the same time,
   * and for sign-ins that began earlier and fail later. Any other change, such as a renewed token, gives way to what
   * another tab has written.
   */
  decide(): void {
    this.isDecided = true;
    this.isTrying = false;
    this.fallback = new Map(this.values);
    this.writing = this.write();
  }

  /** Returns whether another tab has written since. Then this tab follows it in a moment. */
  isOutdated(): boolean {
    return !this.isDecided && storedText(RECORD) !== this.record;
  }

  /**
   * Runs a sign-in that takes several steps. Other tabs see nothing of it before it has succeeded, and if it fails, the
   * present user stays signed in. Meanwhile the identity library finds no session, because it would end that first.
   */
  async tryOut<Result>(
    signIn: () => Promise<Result>,
    hasSucceeded: (result: Result) => boolean,
  ): Promise<Result> {
    if (!this.isTrying) this.fallback = this.values;
    this.values = new Map([...this.fallback].filter(([key]) => !key.startsWith(LIBRARY)));
    this.isTrying = true;
    let isDone = false;
    try {
      const result = await signIn();
      isDone = hasSucceeded(result);
      return result;
    } finally {
      this.isTrying = false;
      if (!isDone) this.values = this.fallback;
      this.writing = this.write();
    }
  }

  /** Resolves when everything that was set so far is stored. */
  async settled(): Promise<void> {
    const { writing } = this;
    await writing;
    // If a newer write has replaced this one, the newer one has to finish, too.
    if (writing !== this.writing) await this.settled();
  }

  /** Stores a text separately, under an id, so that no other tab overwrites it. */
  async storeEntry(id: string, text: string): Promise<void> {
    const entry = await protectText(text).catch(() => null);
    if (!entry || !storeText(ENTRY + id, entry)) this.unprotectedEntries.set(id, text);
  }

  async readEntry(id: string): Promise<string | null> {
    const entry = storedText(ENTRY + id);
    const text = entry && (await revealText(entry).catch(() => null));
    return text ?? this.unprotectedEntries.get(id) ?? null;
  }

  hasEntry(id: string): boolean {
    return this.unprotectedEntries.has(id) || storedText(ENTRY + id) !== null;
  }

  removeEntries(): void {
    this.unprotectedEntries.clear();
    const storage = browserStorage();
    const entries = Object.keys(storage ?? {}).filter((key) => key.startsWith(ENTRY));
    for (const key of entries) storage?.removeItem(key);
  }

  private async write(): Promise<void> {
    const version = ++this.version;
    // More values may be set at once.
    await Promise.resolve();
    if (version !== this.version || this.isTrying) return;
    const text = JSON.stringify([...this.values]);
    // What cannot be encrypted is not stored at all.
    const record = this.values.size > 0 ? await protectText(text).catch(() => null) : null;
    if (version !== this.version) return;
    if (this.isOutdated()) return this.followOtherTab();
    this.isDecided = false;
    this.record = record && storeText(RECORD, record) ? record : null;
    // If the storage is full, the old record must still be removed: it may belong to another user.
    if (!this.record) browserStorage()?.removeItem(RECORD);
  }

  private async followOtherTab(): Promise<void> {
    // A sign-in or sign-out here is about to be written, and the other tab will follow it.
    if (this.isDecided || this.isTrying) return;
    const version = ++this.version;
    const { record, values } = await readRecord();
    if (version !== this.version) return;
    this.record = record;
    this.values = values;
    this.changed.next();
  }
}

async function readRecord(): Promise<StoredCredentials> {
  const record = storedText(RECORD);
  try {
    const entries = record ? (JSON.parse(await revealText(record)) as [string, string][]) : [];
    return { record, values: new Map(entries) };
  } catch {
    return { record, values: new Map() };
  }
}

function storedText(key: string): string | null {
  return browserStorage()?.getItem(key) ?? null;
}

/** Returns false if there is no room. */
function storeText(key: string, text: string): boolean {
  try {
    browserStorage()?.setItem(key, text);
    return true;
  } catch {
    return false;
  }
}

function browserStorage(): Storage | null {
  try {
    return localStorage;
  } catch {
    return null; // The browser's settings forbid it.
  }
}
