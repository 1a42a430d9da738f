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

  constructor(
    private readonly entered: WritableSignal<Entered>,
    private readonly fillIn: (place: Place) => void,
  ) {}

  choose(choice: AddressChoice): void {
    this.filling = this.complete(choice);
  }

  /** Resolves once the city is that of the address. Before that, nobody may send the form. */
  settled(): Promise<void> {
    return this.filling;
  }

  private async complete({ text, place }: AddressChoice): Promise<void> {
    const former = this.entered();
    const found = await place;
    // If the address has changed in the meantime, the place no longer belongs to it.
    if (this.entered().address !== text) return;
    if (found) this.fillIn(found);
    else this.entered.update((entered) => withoutTownOf(former, entered));
  }
}

/** Empties what belongs to the former address, but not what has been entered since. */
function withoutTownOf<Entered extends EnteredAddress>(former: Entered, entered: Entered): Entered {
  const left = (part: 'city' | 'state' | 'zip') => (entered[part] === former[part] ? '' : entered[part]);
  return { ...entered, city: left('city'), state: left('state'), zip: left('zip') };
}
