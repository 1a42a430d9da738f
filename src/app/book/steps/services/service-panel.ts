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
import type { ServiceItem } from '../../../core/records/service-item';
import type { Vehicle } from '../../../core/records/vehicle';
import { isNotEmpty } from '../../../core/utilities/emptiness';
import { BookingAnswers } from '../../stored/booking-answers';
import type { ServiceChoice, ShownPrice } from './service-choice';

/** A link to the partner who does the service. */
export interface ServiceLink {
  readonly caption: string;
  readonly href: string;
}

/** Returns the panel's link with the target for its anchor, or null if the panel has a button instead. */
export function linkOf(panel: ServicePanel | undefined) {
  const action = panel?.action();
  if (!action || action === 'select') return null;
  // A telephone link doesn't open a new tab.
  return { ...action, target: action.href.startsWith('tel:') ? null : '_blank' };
}

/**
 * The base of all panels. A panel asks for everything that has to be known about a service before it can be booked. It
 * changes nothing outside itself: it returns the finished service, and its host decides what to do with it.
 */
@Directive()
export abstract class ServicePanel {
  private readonly answers = inject(BookingAnswers);
  private readonly destroyRef = inject(DestroyRef);

  readonly choice = input.required<ServiceChoice>();

  protected readonly entry = computed(() => this.choice().entry);
  protected readonly chosen = computed(() => this.choice().chosen);
  protected readonly vehicle = computed(() => this.choice().vehicle);
  /** The notes about the service in the cart. */
  protected readonly formerNotes = computed(() => this.chosen()?.notes ?? '');

  /** If the entry has options: the option that a link asked for or, without one, the option in the cart. */
  protected readonly wantedOption = computed(() => {
    const { entry, chosen, selectedProductId } = this.choice();
    const optionOf = (productId?: number) =>
      productId ? entry.options?.find((option) => option.productId === productId) : undefined;
    return optionOf(selectedProductId) ?? optionOf(chosen?.productId);
  });

  /** The name of the panel in the event log. */
  readonly component: string = 'ServiceShellComponent';
  /** The price for the header. Null if the header shows none. */
  readonly price: Signal<ShownPrice | null> = signal(null);
  /** Whether the customer can add photos. */
  readonly takesPhotos: boolean = false;
  /**
   * What stands next to "Back": the button that selects the service, or a link instead of it. Null if there is nothing
   * yet.
   */
  readonly action: Signal<'select' | ServiceLink | null> = signal('select');
  /** Whether that button can be pressed. */
  readonly ready: Signal<boolean> = signal(true);

  /** The service with all present answers and notes. Null while something is missing. */
  abstract readonly finished: Signal<ServiceItem | null>;
  /** What the customer has said about the vehicle here. */
  readonly aboutVehicle: Signal<Vehicle> = signal({});

  /** Returns the finished service. If something is missing, the panel shows it and returns null. */
  complete(): ServiceItem | null {
    const service = this.finished();
    if (!service) this.showMissing();
    else if (isNotEmpty(this.aboutVehicle())) this.choice().describeVehicle?.(this.aboutVehicle());
    return service;
  }

  protected showMissing(): void {
    // Most panels show from the beginning what is missing.
  }

  /** Goes back one page within the panel. Returns false on its first page. */
  back(): boolean {
    return false;
  }

  /**
   * Stores answers for which the service itself has no field. They are there again when the same entry opens for the
   * same vehicle. `initial` can depend on the choice. `renew` changes stored answers that are outdated by now.
   */
  protected storedAnswers<Answers>(
    initial: () => Answers,
    renew = (stored: Answers): Answers => stored,
  ): WritableSignal<Answers> {
    const stored = computed(() =>
      this.answers.answerAbout<Answers | null>(this.vehicle(), this.entry().name, null),
    );
    const answers = linkedSignal(() => {
      const former = untracked(stored());
      return untracked(() => (former === null ? initial() : renew(former)));
    });
    const store = () => stored().set(answers());
    effect(store);
    // The last answer may come with the press that closes the panel. The effect doesn't run for it any more.
    this.destroyRef.onDestroy(store);
    return answers;
  }
}
