import {
  computed,
  DestroyRef,
  Directive,
  effect,
  inject,
  input,
  linkedSignal,
  Signal,
  signal,
  untracked,
  WritableSignal,
} from '@angular/core';
import type { ServiceItem } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { BookingAnswers } from '../flow/booking-answers';
import type { ServiceChoice, ShownPrice } from './service-choice';

/** A link to the partner who does the work. */
export interface ServiceLink {
  readonly caption: string;
  readonly href: string;
}

/** The panel's link, with the target for its anchor. Null if the panel has a button instead. */
export function linkOf(panel: ServicePanel | undefined) {
  const action = panel?.action();
  if (!action || action === 'select') return null;
  // A telephone link doesn't open a new tab.
  return { ...action, target: action.href.startsWith('tel:') ? null : '_blank' };
}

/**
 * Asks for what has to be known about a service before it can be booked. A panel changes nothing outside itself. It
 * answers the finished service, and the host decides what to do with it.
 */
@Directive()
export abstract class ServicePanel {
  private readonly answers = inject(BookingAnswers);
  private readonly destroyRef = inject(DestroyRef);

  readonly choice = input.required<ServiceChoice>();

  protected readonly entry = computed(() => this.choice().entry);
  protected readonly chosen = computed(() => this.choice().chosen);
  protected readonly vehicle = computed(() => this.choice().vehicle);
  /** What was said about the service before. */
  protected readonly formerNotes = computed(() => this.chosen()?.notes ?? '');

  /** For an entry with options: the one that a link asked for, or else the one in the cart. */
  protected readonly wantedOption = computed(() => {
    const { entry, chosen, selectedProductId } = this.choice();
    const optionOf = (productId?: number) =>
      productId ? entry.options?.find((option) => option.productId === productId) : undefined;
    return optionOf(selectedProductId) ?? optionOf(chosen?.productId);
  });

  /** Its name in the log. */
  readonly component: string = 'ServiceShellComponent';
  /** The price for the header, or null to show none. */
  readonly price: Signal<ShownPrice | null> = signal(null);
  /** Whether photos can be added. */
  readonly takesPhotos: boolean = false;
  /** What is shown next to "Back": the button that selects the service, a link instead of it, or nothing yet. */
  readonly action: Signal<'select' | ServiceLink | null> = signal('select');
  /** Whether that button can be pressed. */
  readonly ready: Signal<boolean> = signal(true);

  /** The service with all answers and notes, as they are now. Null while something is missing. */
  abstract readonly finished: Signal<ServiceItem | null>;
  /** What the answers say about the vehicle. */
  readonly aboutVehicle: Signal<Vehicle> = signal({});

  /** The finished service. Null if something is missing, which the panel then shows. */
  complete(): ServiceItem | null {
    const service = this.finished();
    if (!service) this.showMissing();
    else if (isNotEmpty(this.aboutVehicle())) this.choice().describeVehicle?.(this.aboutVehicle());
    return service;
  }

  protected showMissing(): void {
    // Most panels say so from the beginning.
  }

  /** Goes back one page within the panel. False if it shows its first page. */
  back(): boolean {
    return false;
  }

  /**
   * Answers that the service itself has no field for. They are kept for when the same entry is opened again for the
   * same vehicle. `initial` may depend on the choice. `renew` takes over what has been said elsewhere since.
   */
  protected storedAnswers<Answers>(
    initial: () => Answers,
    renew = (kept: Answers): Answers => kept,
  ): WritableSignal<Answers> {
    const kept = computed(() =>
      this.answers.answerAbout<Answers | null>(this.vehicle().id, this.entry().name, null),
    );
    const answers = linkedSignal(() => {
      const former = untracked(kept());
      return untracked(() => (former === null ? initial() : renew(former)));
    });
    const keep = () => kept().set(answers());
    effect(keep);
    // The last answer may come with the press that closes the panel.
    this.destroyRef.onDestroy(keep);
    return answers;
  }
}
