/*
 * Tests the credential store against the browser's real `localStorage` and cryptography, with only
 * the key database imitated. A reload is played by loading the record again and injecting a new
 * store. Other tabs are played by changing `localStorage` directly and, where the store should
 * notice at once, dispatching the event by hand. Since writes are asynchronous, the tests wait for
 * `settled` before they look at what was stored.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { CredentialStore, loadCredentials } from './credential-store';

/** Imitates the part of the browser's database that stores the protecting key. The test browser has no database. */
function databaseOfKeys() {
  const keys = new Map<string, CryptoKey>();
  const answer = <Result>(result: Result) => {
    const request = { result, onsuccess: () => undefined };
    // Answers a moment later, because the caller can attach its `onsuccess` only after it has
    // received the request.
    queueMicrotask(() => request.onsuccess());
    return request;
  };
  const objectStore = () => ({
    get: (name: string) => answer(keys.get(name)),
    put: (key: CryptoKey, name: string) => keys.set(name, key),
  });
  const transaction = () => {
    const running = { objectStore, oncomplete: () => undefined };
    // A timeout runs after the pending microtasks, so the transaction completes after the read has
    // been answered and a new key has been put.
    setTimeout(() => running.oncomplete());
    return running;
  };
  return { open: () => answer({ transaction, close: () => undefined }) };
}

describe('CredentialStore', () => {
  let store: CredentialStore;

  // Stays in place for all tests, since the key is fetched once and then kept by the module.
  beforeAll(() => vi.stubGlobal('indexedDB', databaseOfKeys()));
  afterAll(() => vi.unstubAllGlobals());

  beforeEach(async () => {
    localStorage.clear();
    await reload();
  });

  // The order matters: a new store copies what `loadCredentials` has read, so the reading must be
  // finished before the store is injected.
  async function reload(): Promise<void> {
    TestBed.resetTestingModule();
    await loadCredentials();
    store = TestBed.inject(CredentialStore);
  }

  it('has the credentials again after a reload, but never stores them as readable text', async () => {
    store.set('token', 'secret');
    await store.settled();
    // The `^$` makes the test fail if nothing was stored at all.
    expect(Object.values(localStorage).join()).not.toMatch(/secret|^$/);

    await reload();
    expect(store.get('token')).toBe('secret');
  });

  it('has stored everything once it is settled, whatever is set meanwhile', async () => {
    store.set('token', 'secret');
    const settled = store.settled();
    // Lets the first write get past its own pause and start encrypting. The next `set` then
    // overtakes it, and `settled` has to wait for the second write, too.
    await Promise.resolve();
    store.set('idToken', 'secret');
    await settled;
    await reload();
    expect(store.get('token')).toBe('secret');
  });

  it('leaves no gap for other tabs when one session replaces another', async () => {
    store.set('token', 'former');
    await store.settled();
    // Both calls below happen before either write gets past its pause. The first write then finds
    // a newer version and gives up, so the old record is overwritten and never removed.
    const remove = vi.spyOn(Storage.prototype, 'removeItem');
    store.remove('token');
    store.set('token', 'next');
    await store.settled();
    expect(remove).not.toHaveBeenCalled();
    remove.mockRestore();
    await reload();
    expect(store.get('token')).toBe('next');
  });

  it.each([
    ['a renewed token gives way to', () => undefined, null],
    ['a sign-in counts for more than', () => store.decide(), 'new'],
  ])('%s the sign-out of another tab at the same time', async (_, decide, result) => {
    store.set('token', 'old');
    await store.settled();
    // No event is sent, so the store finds out only when it compares the records before writing.
    // Without `decide` it then follows the sign-out; with it, "new" is written all the same.
    localStorage.removeItem('credentials');
    store.set('token', 'new');
    decide();
    await store.settled();
    await reload();
    expect(store.get('token')).toBe(result);
  });

  it('restores the former session when the next sign-in fails', async () => {
    store.set('token', 'secret');
    store.set('CognitoIdentityServiceProvider.LastAuthUser', 'casey');
    await store.tryOut(
      async () => {
        expect(store.get('CognitoIdentityServiceProvider.LastAuthUser')).toBeNull();
        store.set('token', 'other');
        // Settles without storing anything, because writes are held back while a sign-in is being
        // tried.
        await store.settled();
      },
      () => false,
    );
    await store.settled();
    await reload();
    expect(store.get('token')).toBe('secret');
    expect(store.get('CognitoIdentityServiceProvider.LastAuthUser')).toBe('casey');
  });

  it('keeps a session although an earlier sign-in fails later', async () => {
    // Keeps the first sign-in open until the second one has succeeded.
    const { promise, resolve: answer } = Promise.withResolvers<null>();
    const failing = store.tryOut(
      () => promise,
      () => false,
    );
    await store.tryOut(
      async () => {
        store.set('token', 'secret');
        // Makes the new session the one to fall back to. When the first sign-in fails afterwards,
        // it restores this session and not the empty state from before.
        store.decide();
      },
      () => true,
    );
    await store.settled();
    answer(null);
    await failing;
    await store.settled();
    await reload();
    expect(store.get('token')).toBe('secret');
  });

  it('stores the entries of several tabs separately until they are removed', async () => {
    await Promise.all([store.storeEntry('one', 'first secret'), store.storeEntry('two', 'second secret')]);
    expect(Object.values(localStorage).join()).not.toMatch(/secret|^$/);
    await reload();
    expect([await store.readEntry('one'), await store.readEntry('two')]).toEqual([
      'first secret',
      'second secret',
    ]);
    // Entries have keys of their own, so they are removed separately from the session's record.
    store.removeEntries();
    expect(store.hasEntry('one')).toBe(false);
  });

  it('reads the credentials again when "Back" shows the page as it was left', async () => {
    store.set('token', 'secret');
    await store.settled();
    localStorage.clear();
    // Subscribes before the event is sent, because `changes` does not repeat what was emitted
    // earlier.
    const changed = firstValueFrom(store.changes);
    window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
    await changed;
    expect(store.get('token')).toBeNull();
  });

  it('does not bring back what was removed while it was being written', async () => {
    store.set('token', 'secret');
    const writing = store.settled();
    // Overtakes the write in progress, which then drops its result. The newer write finds no
    // values left and removes the record.
    store.remove('token');
    await writing;
    await reload();
    expect(store.get('token')).toBeNull();
  });

  it('follows another tab that signs out or in', async () => {
    store.set('token', 'secret');
    await store.settled();
    const record = localStorage.getItem('credentials') ?? '';

    const signedOut = firstValueFrom(store.changes);
    localStorage.clear();
    // Browsers send storage events only to other documents, so the test has to send its own. A
    // null key stands for a storage that was emptied as a whole.
    window.dispatchEvent(new StorageEvent('storage', { key: null }));
    await signedOut;
    expect(store.get('token')).toBeNull();

    const signedIn = firstValueFrom(store.changes);
    // The old record can still be decrypted, because clearing `localStorage` does not touch the
    // key.
    localStorage.setItem('credentials', record);
    window.dispatchEvent(new StorageEvent('storage', { key: 'credentials' }));
    await signedIn;
    expect(store.get('token')).toBe('secret');
  });
});
