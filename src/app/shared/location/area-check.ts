import { computed, inject, linkedSignal, Signal } from '@angular/core';
import type { Location } from '../../core/records/location';
import { replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';

/**
 * Asks whether we come to the place that stands in a form. Whoever corrects it takes the question back: an answer about
 * another place would mislead. The form must not await the answer, since it takes no second submission until then.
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

  /** Answers the reply, and whether it still matters. */
  async ask(place: Location, component: string) {
    this.asked.set(place);
    this.outcome.set(null);
    const reply = await replyOf(this.userService.validateLocation(place, component));
    const isWanted = this.asked() === place;
    if (isWanted) this.asked.set(null);
    return { reply, isWanted };
  }
}
