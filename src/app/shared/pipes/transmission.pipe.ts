/*
 * Looks up the label of a numeric code in the vehicle transmission list. A code without an entry
 * gives an empty text.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { SELECT_LISTS } from '../../core/constants/select-lists';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'transmission' })
export class TransmissionPipe implements PipeTransform {
  transform(code: number | null | undefined): string {
    return SELECT_LISTS.vehicleTransmission.find(({ value }) => value === code)?.label ?? '';
  }
}
