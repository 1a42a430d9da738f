import type { WritableSignal } from '@angular/core';
import type { Place } from '../../platform/maps/places';

/** The parts of an address that belong together. */
interface EnteredAddress {
  readonly address: string;
  readonly city: string;
  readonly state: string;
  readonly zip: string;
}

/** A suggestion that somebody has chosen. The place is null if the map service doesn't tell it. */
export interface AddressChoice {
  readonly text: string;
  readonly place: Promise<Place | null>;
}

/** Brings the place that is chosen in an `AddressFieldComponent` into the form around it. */
export class ChosenAddress<Entered extends EnteredAddress> {
  private filling = Promise.resolve();
  private latest: AddressChoice | null = null;

  constructor(
    private readonly entered: WritableSignal<Entered>,
    private readonly fillIn: (place: Place) => void,
  ) {}

  choose(choice: AddressChoice): void {
    this.latest = choice;
    this.filling = this.complete(choice);
  }

  /** Resolves once the city is that of the address. Before that, nobody may send the form. */
  settled(): Promise<void> {
    return this.filling;
  }

  private async complete(choice: AddressChoice): Promise<void> {
    const { text } = choice;
    const former = this.entered();
    const found = await choice.place;
    if (this.latest !== choice) return;
    const { address: typed } = this.entered();
    // The town of the former address must not stay, whatever has been typed since.
    if (!found || !typed.startsWith(text)) return this.entered.update((now) => withoutTownOf(former, now));
    this.fillIn(found);
    // Somebody may have gone on typing, for example the number of the apartment.
    const added = typed.slice(text.length);
    if (added) this.entered.update((now) => ({ ...now, address: now.address + added }));
  }
}

/** Empties what belongs to the former address, but not what has been entered since. */
function withoutTownOf<Entered extends EnteredAddress>(former: Entered, entered: Entered): Entered {
  const left = (part: 'city' | 'state' | 'zip') => (entered[part] === former[part] ? '' : entered[part]);
  return { ...entered, city: left('city'), state: left('state'), zip: left('zip') };
}
