/*
 * Shows a text that changes while a wait goes on. The input picks a list of texts, a position in
 * that list picks the one on screen, and an effect moves the position on by a timer. Each move
 * makes the effect run again, which starts the timer for the following text until the last one is
 * reached.
 */
import { Component, computed, effect, input, linkedSignal } from '@angular/core';

const NEXT_TEXT_AFTER = 3_000;
/** A new account takes several requests, and no cover over the page tells what takes so long. */
const EXPLANATION_AFTER = 10_000;

/** The texts for each kind of waiting. They appear one after the other, and the last one stays. */
const waitingTexts = {
  default: ['Loading...'],
  pricing: ['Calculating your quote...', 'Looking up part prices...', 'Finalizing quote...', ''],
  pricingCart: ['Calculating your quote...', 'Looking up part prices...', 'Finalizing Quote...', ''],
  loadingCatalog: ['Loading catalog...'],
  loadingAddons: ['Loading popular services...'],
  createJobRequest: ['Submitting job details...'],
  createUser: [
    'Creating your account...',
    'Creating your account is taking longer than usual. Please wait a moment.',
  ],
  findingServices: ['Finding services...'],
  submittingZip: ['Submitting zip...'],
  submittingQuotes: ['Submitting quotes...'],
  submittingLocation: ['Submitting location...'],
  submittingServices: ['Submitting services...'],
  submittingAddOns: ['Submitting add ons...'],
  submittingApproval: ['Submitting approval...'],
  submittingDateTime: ['Submitting date & time...'],
  submittingPayment: ['Submitting payment method...'],
  fetchingAvailability: ['Fetching availability...'],
  bulkScheduling: ['Grouping quotes...', 'Fetching availability...'],
  schedulingAppointmentGroups: ['Scheduling appointment group...'],
  unschedulingAppointmentGroups: ['Unscheduling appointment group...'],
  lookingUpVehicles: ['Looking up vehicles...'],
  submittingVehicle: ['Submitting vehicle...'],
  submittingVehicles: ['Submitting vehicles...'],
  loadingVehicles: ['Loading vehicles...'],
  loadingEmployees: ['Loading employees...'],
} as const satisfies Readonly<Record<string, readonly string[]>>;

export type WaitingType = keyof typeof waitingTexts;

/** Shows what the screen is waiting for. */
@Component({ selector: 'app-waiting-text', template: `{{ waitingText() }}` })
export class WaitingTextComponent {
  readonly waitingType = input<WaitingType | '' | null>();

  /**
   * Without a type, or with an empty one, the default list is used.
   */
  private readonly texts = computed<readonly string[]>(() => waitingTexts[this.waitingType() || 'default']);
  /**
   * A new list starts again at its first text. Keeping the old position could point past the end:
   * position 2 of "pricing" doesn't exist in "loadingAddons".
   */
  private readonly position = linkedSignal({ source: this.texts, computation: () => 0 });
  protected readonly waitingText = computed(() => this.texts()[this.position()]);

  constructor() {
    effect((onCleanup) => {
      const next = this.position() + 1;
      // The last text needs no timer, so lists with a single text never start one.
      if (next === this.texts().length) return;
      const delay = this.waitingType() === 'createUser' ? EXPLANATION_AFTER : NEXT_TEXT_AFTER;
      // Setting the position runs this effect again. The four texts of "pricing" thus start after
      // about 0, 3, 6 and 9 seconds.
      const timer = setTimeout(() => this.position.set(next), delay);
      // Stops the old timer when the type changes or the component goes away. It would otherwise
      // set a position meant for the earlier list.
      onCleanup(() => clearTimeout(timer));
    });
  }
}
