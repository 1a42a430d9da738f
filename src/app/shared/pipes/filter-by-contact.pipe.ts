import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { filterById } from './filter-by-id';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'filterByContact' })
export class FilterByContactPipe implements PipeTransform {
  /** The jobs or job requests of a contact, or all of them when none is chosen. */
  transform<Item extends { readonly contactId?: number }>(
    list: readonly Item[] | null | undefined,
    contactId: number | string | null | undefined,
  ): readonly Item[] {
    return filterById(list, 'contactId', contactId);
  }
}
