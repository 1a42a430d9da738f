import { inject, Service } from '@angular/core';
import { UtilitiesService } from '../utilities/utilities.service';

interface SessionKey {
  readonly key: string;
  /** A local date text; such texts sort as their times do. */
  readonly expirationDate: string;
}

const KEY_LENGTH = 24;
const FIFTEEN_MINUTES = 900_000;

/** The keys that tie together what a visitor without an account does. */
@Service()
export class VisitorKeysService {
  private readonly utilitiesService = inject(UtilitiesService);

  /** The device's key, which never changes. */
  readonly persistentKey = this.storedPersistentKey() ?? this.newPersistentKey();
  private session = this.storedSessionKey();

  /** The visit's key. */
  get sessionKey(): string | null {
    return this.session?.key ?? null;
  }

  /** Lets the visit go on for a quarter of an hour, or begins a new one when the last has run out. */
  refreshSessionKey(): void {
    const now = Date.now();
    const last = this.session;
    const goesOn = last !== null && this.utilitiesService.dateFromTimestamp(now) <= last.expirationDate;
    this.session = {
      key: goesOn ? last.key : this.utilitiesService.randomString(KEY_LENGTH),
      expirationDate: this.utilitiesService.dateFromTimestamp(now + FIFTEEN_MINUTES),
    };
    this.utilitiesService.setLocal('sessionKey', JSON.stringify(this.session));
  }

  private storedSessionKey(): SessionKey | null {
    try {
      const stored = JSON.parse(this.utilitiesService.getLocal('sessionKey') || 'null') as SessionKey | null;
      return stored?.key && stored.expirationDate ? stored : null;
    } catch (error) {
      this.utilitiesService.consoleLog(error);
      return null;
    }
  }

  private storedPersistentKey(): string | null {
    const key = this.utilitiesService.getLocal('persistentKey');
    return this.utilitiesService.isEmpty(key) ? null : key;
  }

  private newPersistentKey(): string {
    const key = this.utilitiesService.randomString(KEY_LENGTH);
    this.utilitiesService.setLocal('persistentKey', key);
    return key;
  }
}
