import { computed, inject, linkedSignal, Signal } from '@angular/core';
import type { Location } from '../../core/records/location';
import { replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';

/**
 * Asks the backend whether we serve the place in a form. If the user corrects the place, the answer is removed, since
 * it is about another place. The form must not wait for the answer, because it could not be submitted again until then.
 */
export class AreaCheck<Outcome> {
  private readonly userService = inject(UserService);
  private readonly asked = linkedSignal<Location, Location | null>({
    source: () => this.entered(),
    computation: () => null,
  });
  readonly busy = computed(() => this.asked() !== null);
  /** What the page makes of the reply. */
  readonly outcome = linkedSignal<Location, Outcome | null>({
    source: () => this.entered(),
    computation: () => null,
  });

  constructor(private readonly entered: Signal<Location>) {}

  /** Returns the reply, and whether the user still waits for it. */
  async ask(place: Location, component: string) {
    this.asked.set(place);
    this.outcome.set(null);
    const reply = await replyOf(this.userService.validateLocation(place, component));
    const isWanted = this.asked() === place;
    if (isWanted) this.asked.set(null);
    return { reply, isWanted };
  }
}
