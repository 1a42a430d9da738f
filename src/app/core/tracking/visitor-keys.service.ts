import { inject, Service } from '@angular/core';
import { dateFromTimestamp } from '../utilities/dates';
import { UtilitiesService } from '../utilities/utilities.service';
import { isEmpty } from '../utilities/emptiness';
import { randomString } from '../utilities/random';

interface SessionKey {
  readonly key: string;
  /** A local date text; such texts sort as their times do. */
  readonly expirationDate: string;
}

const KEY_LENGTH = 24;
const FIFTEEN_MINUTES = 900_000;

/** Makes and stores the keys by which the backend recognises a visitor without an account. */
@Service()
export class VisitorKeysService {
  private readonly utilitiesService = inject(UtilitiesService);

  /** The device's key, which never changes. */
  readonly persistentKey = this.storedPersistentKey() ?? this.newPersistentKey();
  private session = this.storedSessionKey();

  /** The key for what the visitor does now. It expires a quarter of an hour after the last navigation. */
  get sessionKey(): string | null {
    return this.session?.key ?? null;
  }

  /** Prolongs the session key by a quarter of an hour, or makes a new one if the last has expired. */
  refreshSessionKey(): void {
    const now = Date.now();
    const last = this.session;
    const goesOn = last !== null && dateFromTimestamp(now) <= last.expirationDate;
    this.session = {
      key: goesOn ? last.key : randomString(KEY_LENGTH),
      expirationDate: dateFromTimestamp(now + FIFTEEN_MINUTES),
    };
    this.utilitiesService.setRecord('sessionKey', this.session);
  }

  private storedSessionKey(): SessionKey | null {
    const stored = this.utilitiesService.getRecord<SessionKey>('sessionKey');
    return stored?.key && stored.expirationDate ? stored : null;
  }

  private storedPersistentKey(): string | null {
    const key = this.utilitiesService.getLocal('persistentKey');
    return isEmpty(key) ? null : key;
  }

  private newPersistentKey(): string {
    const key = randomString(KEY_LENGTH);
    this.utilitiesService.setLocal('persistentKey', key);
    return key;
  }
}
