import { Injectable, Pipe, PipeTransform } from '@angular/core';
import type { Contact } from '../../core/records/user-data';
import { fullName } from './full-name.pipe';

/** What a contact is listed as: whatever is known first of the name, the e-mail address and the number. */
export function contactDisplayName(contact: Omit<Contact, 'id' | 'displayName'>): string {
  return fullName(contact) || contact.email || contact.phone || '';
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'contactDisplayName' })
export class ContactDisplayNamePipe implements PipeTransform {
  readonly transform = contactDisplayName;
}
