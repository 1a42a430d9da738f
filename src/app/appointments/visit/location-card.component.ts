/*
 * Turns the place of an appointment into two lines of text, the address and the parking notes,
 * beside the key details. Jobs and requests store their place differently, so both are first
 * brought into one shape by a function that is also exported.
 */
import { Component, computed, input } from '@angular/core';
import type { Job, Visit } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** Shows where the vehicle stands, and how the technician gets to it. */
@Component({
  selector: 'app-location-card',
  template: `
    <h2>Location</h2>
    <dl class="facts">
      <div>
        <dt>Location:</dt>
        <dd>{{ address() }}</dd>
      </div>
      @if (!addressOnly()) {
        <div>
          <dt>Parking:</dt>
          <dd>{{ parking() }}</dd>
        </div>
        <div>
          <dt>Key details:</dt>
          <dd>{{ place().keyDetails }}</dd>
        </div>
      }
    </dl>
  `,
  host: { class: 'card' },
})
export class LocationCardComponent {
  readonly visit = input.required<Visit>();
  readonly addressOnly = input(false);

  protected readonly place = computed(() => placeOfVisit(this.visit()));
  protected readonly address = computed(() => {
    const { address, city, state, zip } = this.place();
    // State and zip are joined by a space first, so that the comma comes only before the pair:
    // 'Austin', 'tx' and '78701' give 'Austin, TX 78701'.
    const stateAndZip = [state?.toUpperCase(), zip].filter(isNotEmpty).join(' ');
    return [address, city, stateAndZip].filter(isNotEmpty).join(', ');
  });
  protected readonly parking = computed(() => {
    const { type, notes } = this.place();
    return [type, notes].filter(isNotEmpty).join('. ');
  });
}

/** Returns where an appointment takes place. A request stores its place with its first time. */
export function placeOfVisit(visit: Visit): Omit<Location, 'id'> {
  // The times property tells a request from a job. A request without any time falls back to its
  // own fields.
  if ('times' in visit) return visit.times?.[0] ?? visit;
  // A job prefixes three of the fields, which are renamed here. Address, city, state and zip pass
  // through in the rest.
  const { locationType: type, locationNotes: notes, locationKeyDetails: keyDetails, ...rest } = visit as Job;
  return { ...rest, type, notes, keyDetails };
}
