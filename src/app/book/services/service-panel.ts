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
import { BookingVisit } from '../flow/booking-visit';
import type { ServiceChoice, ShownPrice } from './service-choice';

/** Leads to whoever does the work in our place. */
export interface ServiceLink {
  readonly caption: string;
  readonly href: string;
}

/** The link that a panel has in place of the button, ready for a template. */
export function linkOf(panel: ServicePanel | undefined) {
  const action = panel?.action();
  if (!action || action === 'select') return null;
  // A call leaves the window as it is.
  return { ...action, target: action.href.startsWith('tel:') ? null : '_blank' };
}

/**
 * Asks what has to be known about a service before it can be booked. A panel changes nothing but itself: it answers
 * with the finished service, and whoever shows it decides what becomes of that.
 */
@Directive()
export abstract class ServicePanel {
  private readonly visit = inject(BookingVisit);
  private readonly destroyRef = inject(DestroyRef);

  readonly choice = input.required<ServiceChoice>();

  protected readonly entry = computed(() => this.choice().entry);
  protected readonly chosen = computed(() => this.choice().chosen);
  protected readonly vehicle = computed(() => this.choice().vehicle);

  /** Of an entry with options: the one that a link asked for, else the one in the cart. */
  protected readonly wantedOption = computed(() => {
    const { entry, chosen, selectedProductId } = this.choice();
    const optionOf = (productId?: number) =>
      productId ? entry.options?.find((option) => option.productId === productId) : undefined;
    return optionOf(selectedProductId) ?? optionOf(chosen?.productId);
  });

  /** Its name in the log. */
  readonly component: string = 'ServiceShellComponent';
  /** What the header says about the price; null for nothing. */
  readonly price: Signal<ShownPrice | null> = signal(null);
  /** Photos help with this service. */
  readonly takesPhotos: boolean = false;
  /** What stands beside "Back": the button that takes the service, a link in its place, or nothing yet. */
  readonly action: Signal<'select' | ServiceLink | null> = signal('select');
  /** Whether that button can be pressed. */
  readonly ready: Signal<boolean> = signal(true);

  /** The service with all that the customer said, notes included. Null when the panel shows what is missing. */
  abstract complete(): ServiceItem | null;

  /** A panel with pages of its own goes back by one of them. False when it stands at the first. */
  back(): boolean {
    return false;
  }

  /**
   * Answers for which a service has no field. When the same entry is opened again for the same vehicle they are as the
   * customer left them. What they are at first may depend on the choice.
   */
  protected keptAnswers<Answers>(initial: () => Answers): WritableSignal<Answers> {
    const kept = computed(() =>
      this.visit.told<Answers | null>(`${this.vehicle().id} ${this.entry().name}`, null),
    );
    const answers = linkedSignal(() => untracked(kept()) ?? untracked(initial));
    const keep = () => kept().set(answers());
    effect(keep);
    // The last of them may have come with the press that closes the panel.
    this.destroyRef.onDestroy(keep);
    return answers;
  }
}
