/*
 * Joins the known parts of a location into one line.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';
import type { Location } from '../../core/records/location';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** "100 Alder Street, Seattle, WA 98104" */
export function fullAddress(location: Location | null | undefined): string {
  const { address, city, state, zip } = location ?? {};
  // State and zip are joined first, since no comma belongs between them. If both are missing, the
  // empty result is dropped below.
  const stateAndZip = [state, zip].filter(isNotEmpty).join(' ');
  return [address, city, stateAndZip].filter(isNotEmpty).join(', ');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'fullAddress' })
export class FullAddressPipe implements PipeTransform {
  readonly transform = fullAddress;
}
