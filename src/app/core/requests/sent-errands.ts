import { inject, Service } from '@angular/core';
import { AuthService } from '../session/auth.service';
import { HOUR } from '../utilities/dates';
import { randomString } from '../utilities/random';
import { UtilitiesService } from '../utilities/utilities.service';

/**
 * What was sent, until it is known what became of it. It outlives reloads, closed tabs and the end of a session, so it
 * tells nothing that other people must not read: ids, times, and of texts a `fingerprint`.
 */
export interface SentErrand<Wish = unknown> {
  readonly id: string;
  readonly subject: string;
  readonly userId: number | null;
  readonly sentAt: number;
  readonly wish: Wish;
  /** What was there before, by id; null when that is not known. */
  readonly former: readonly number[] | null;
}

const STORED = 'sentErrands';

/** Remembers on the device what users have sent. */
@Service()
export class SentErrands {
  private readonly authService = inject(AuthService);
  private readonly utilitiesService = inject(UtilitiesService);

  /** What hundreds of are sent at once only this page remembers, by their subjects. */
  private readonly ofPage = new Map<string, SentErrand>();

  add<Wish>(
    errand: Pick<SentErrand<Wish>, 'subject' | 'wish' | 'former'>,
    isOneOfMany = false,
  ): SentErrand<Wish> {
    const userId = this.authService.getUserIdFromToken();
    const sent = { ...errand, id: randomString(10), userId, sentAt: Date.now() };
    if (isOneOfMany) this.ofPage.set(sent.subject, sent);
    else this.store([...this.stored().filter((other) => !isSameMatter(other, sent)), sent]);
    return sent;
  }

  forget(sent: SentErrand): void {
    if (this.ofPage.get(sent.subject)?.id === sent.id) this.ofPage.delete(sent.subject);
    else this.store(this.stored().filter(({ id }) => id !== sent.id));
  }

  /** Whether nobody has heard yet what became of it, neither here nor in another tab. */
  isOpen(sent: SentErrand): boolean {
    return this.ofPage.get(sent.subject)?.id === sent.id || this.stored().some(({ id }) => id === sent.id);
  }

  /** Whether its user is still the one who is signed in. */
  isOwn({ userId }: SentErrand): boolean {
    return userId === this.authService.getUserIdFromToken();
  }

  /** The present user's, the oldest first. */
  own(): readonly SentErrand[] {
    return this.stored().filter((sent) => this.isOwn(sent));
  }

  find<Wish>(subject: string): SentErrand<Wish> | undefined {
    const sent = this.ofPage.get(subject);
    const own = sent && this.isOwn(sent) ? sent : this.own().find((other) => other.subject === subject);
    return own as SentErrand<Wish> | undefined;
  }

  /** After a day the customer has seen by other ways what became of it. */
  private stored(): readonly SentErrand[] {
    const stored = this.utilitiesService.getRecord<readonly SentErrand[]>(STORED) ?? [];
    return stored.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }

  private store(errands: readonly SentErrand[]): void {
    if (errands.length > 0) this.utilitiesService.setRecord(STORED, errands);
    else this.utilitiesService.removeLocal(STORED);
  }
}

const isSameMatter = (one: SentErrand, other: SentErrand) =>
  one.subject === other.subject && one.userId === other.userId;

/** Tells texts apart without telling what they say. A short one fits many texts. */
export function fingerprint(text: string, length = 8): string {
  let hash = 0x811c9dc5;
  for (let at = 0; at < text.length; at++) hash = Math.imul(hash ^ text.charCodeAt(at), 0x01000193);
  return (hash >>> 0).toString(16).padStart(8, '0').slice(-length);
}
