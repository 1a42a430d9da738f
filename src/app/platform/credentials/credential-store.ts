import { Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge, Observable, Subject } from 'rxjs';
import { protectText, revealText } from './protected-text';

const RECORD = 'credentials';

let keptAtStart: ReadonlyMap<string, string> = new Map();

/** Reads the stored credentials. The application waits for this, so that they are there from the start. */
export async function loadCredentials(): Promise<void> {
  keptAtStart = await readRecord();
}

/**
 * The protected store of the session's credentials. What it keeps survives a reload, is shared by all tabs,
 * and is not readable in the browser's stores. Where the browser cannot protect it, it lives as long as the page.
 */
@Service()
export class CredentialStore {
  private values = new Map(keptAtStart);
  private version = 0;
  private writing: Promise<void> = Promise.resolve();
  private readonly changed = new Subject<void>();

  /** Browsers withhold their cryptography where a page doesn't come over HTTPS. */
  readonly outlivesPage = !!(crypto.subtle as SubtleCrypto | undefined);

  /** Another tab or page has changed the credentials: it signed in or out, or renewed them. */
  readonly changes: Observable<void> = this.changed.asObservable();

  constructor() {
    const otherTabWrote = fromEvent<StorageEvent>(window, 'storage').pipe(
      // An event without a key means that the whole storage was emptied, which also signs out.
      filter(({ key }) => key === RECORD || key === null),
    );
    // With "Back", the browser may show this page as it was left, although the user has signed out since.
    const broughtBack = fromEvent<PageTransitionEvent>(window, 'pageshow').pipe(
      filter(({ persisted }) => persisted),
    );
    merge(otherTabWrote, broughtBack)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.followOtherTab());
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

  /** Writes all values again, after the browser's storage was cleared. */
  keepAll(): void {
    this.writing = this.write();
  }

  /** Resolves when everything written so far is kept. */
  async settled(): Promise<void> {
    const { writing } = this;
    await writing;
    // If a newer write has replaced this one, the newer one has to finish, too.
    if (writing !== this.writing) await this.settled();
  }

  private async write(): Promise<void> {
    const version = ++this.version;
    const text = JSON.stringify([...this.values]);
    // What cannot be protected is not kept at all.
    const record = this.values.size > 0 ? await protectText(text).catch(() => null) : null;
    if (version === this.version) keepRecord(record);
  }

  private async followOtherTab(): Promise<void> {
    const version = ++this.version;
    const values = await readRecord();
    if (version !== this.version) return;
    this.values = values;
    this.changed.next();
  }
}

async function readRecord(): Promise<Map<string, string>> {
  try {
    const record = browserStorage()?.getItem(RECORD);
    return new Map(record ? (JSON.parse(await revealText(record)) as [string, string][]) : []);
  } catch {
    return new Map();
  }
}

function keepRecord(record: string | null): void {
  const storage = browserStorage();
  try {
    if (record) return storage?.setItem(RECORD, record);
  } catch {
    // The storage is full. The old record must be removed anyway: it may belong to another user.
  }
  storage?.removeItem(RECORD);
}

function browserStorage(): Storage | null {
  try {
    return localStorage;
  } catch {
    return null; // The browser's settings forbid it.
  }
}
