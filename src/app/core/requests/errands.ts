import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { AuthService } from '../session/auth.service';
import type { ApiResponse } from './api-response';
import { replyOf } from './reply-of';

/** When a request that was not carried out yet is looked up once more, in milliseconds. */
const SECOND_LOOK = 2_000;

/** Something that has to happen once, however often it is asked for. */
export interface Errand<Answer extends ApiResponse> {
  /** All that tells it from other errands. */
  readonly name: string;
  readonly send: () => Observable<Answer>;
  /** Looks up what became of it: like a reply, without a code when that can't be found out; null if it was not done. */
  readonly find: () => Promise<Partial<Answer> | null>;
}

/**
 * Runs errands whose replies may get lost. A lost reply is no refusal: what became of the request is looked up, and
 * looked up again before the same one is sent another time.
 */
@Service()
export class Errands {
  private readonly authService = inject(AuthService);
  /** How to find out what became of each. */
  private readonly unanswered = new Map<string, () => Promise<Partial<ApiResponse> | null>>();

  constructor() {
    this.authService.userChanges.subscribe(() => this.unanswered.clear());
  }

  /** The reply, or what takes its place. Without a response code it is not known whether it was done. */
  async run<Answer extends ApiResponse>({ name, send, find }: Errand<Answer>): Promise<Partial<Answer>> {
    const former = await this.unanswered.get(name)?.();
    if (former) return this.heard(name, former as Partial<Answer>);
    const stillOpen = this.authService.watchSession();
    const reply = await replyOf(send());
    if (reply.responseCode || !stillOpen()) return this.heard(name, reply);
    this.unanswered.set(name, find);
    return this.heard(name, (await whatBecameOf(find)) ?? reply);
  }

  private heard<Answer extends ApiResponse>(name: string, reply: Partial<Answer>): Partial<Answer> {
    if (reply.responseCode) this.unanswered.delete(name);
    return reply;
  }
}

/** The backend may still be at it when the connection breaks, so nothing counts as not done at the first look. */
export async function whatBecameOf<Outcome>(find: () => Promise<Outcome | null>): Promise<Outcome | null> {
  const outcome = await find();
  if (outcome) return outcome;
  await new Promise((resolve) => setTimeout(resolve, SECOND_LOOK));
  return find();
}
