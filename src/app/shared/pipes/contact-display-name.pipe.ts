import { Injectable, Pipe, PipeTransform } from '@angular/core';
import type { Contact } from '../../core/records/user-data';
import { fullName } from './full-name.pipe';

/** Returns the text for a contact in a list: the name or, without one, the e-mail address or the phone number. */
export function contactDisplayName(contact: Omit<Contact, 'id' | 'displayName'>): string {
  return fullName(contact) || contact.email || contact.phone || '';
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'contactDisplayName' })
export class ContactDisplayNamePipe implements PipeTransform {
  readonly transform = contactDisplayName;
}
