/**
 * Encrypts texts so that only this browser can read them. The key stays in the browser's own database and cannot be
 * exported, not even by this page.
 */

import { withPatience } from '../patience';

const ALGORITHM = 'AES-GCM';
const NONCE_BYTES = 12;

/** Null if the database has not answered in time. Then no call waits for it again. */
let browserKey: Promise<CryptoKey | null> | undefined;

/** Encrypts a text. Fails if the browser has no cryptography or no database, as in some private windows. */
export async function protectText(text: string): Promise<string> {
  const key = await keyOfBrowser();
  const nonce = crypto.getRandomValues(new Uint8Array(NONCE_BYTES));
  const secret = await crypto.subtle.encrypt(
    { name: ALGORITHM, iv: nonce },
    key,
    new TextEncoder().encode(text),
  );
  return toBase64(nonce) + toBase64(new Uint8Array(secret));
}

/** Decrypts a text. Fails if it was encrypted with another key. */
export async function revealText(protectedText: string): Promise<string> {
  const key = await keyOfBrowser();
  const bytes = Uint8Array.from(atob(protectedText), (character) => character.charCodeAt(0));
  const text = await crypto.subtle.decrypt(
    { name: ALGORITHM, iv: bytes.subarray(0, NONCE_BYTES) },
    key,
    bytes.subarray(NONCE_BYTES),
  );
  return new TextDecoder().decode(text);
}

async function keyOfBrowser(): Promise<CryptoKey> {
  try {
    const key = await (browserKey ??= withPatience(openKey()));
    if (key) return key;
  } catch (failure) {
    // The database may only have been busy, so the next call tries again.
    browserKey = undefined;
    throw failure;
  }
  throw new Error("The browser's database does not answer.");
}

async function openKey(): Promise<CryptoKey> {
  const newKey = await crypto.subtle.generateKey({ name: ALGORITHM, length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  const database = await openDatabase();
  try {
    return await storeFirstKey(database, newKey);
  } finally {
    database.close();
  }
}

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('credentials', 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore('keys');
    opening.onsuccess = () => resolve(opening.result);
    opening.onerror = () => reject(opening.error);
  });
}

/** One transaction reads and writes, so that two tabs that start together end up with the same key. */
function storeFirstKey(database: IDBDatabase, newKey: CryptoKey): Promise<CryptoKey> {
  return new Promise((resolve, reject) => {
    const transaction = database.transaction('keys', 'readwrite');
    const keys = transaction.objectStore('keys');
    const reading: IDBRequest<CryptoKey | undefined> = keys.get('browser');
    reading.onsuccess = () => {
      if (!reading.result) keys.put(newKey, 'browser');
    };
    transaction.oncomplete = () => resolve(reading.result ?? newKey);
    transaction.onabort = () => reject(transaction.error);
  });
}

function toBase64(bytes: Uint8Array): string {
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}
