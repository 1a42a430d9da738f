/*
 * Supplies a search selector with the user's contacts. The inherited `search` matches the typed
 * text against the name that `displayValue` gives each contact.
 */
import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Contact } from '../../core/records/user-data';
import { UserService } from '../../core/user/user.service';
import { contactDisplayName } from '../pipes/contact-display-name.pipe';
import { SearchDataSource } from './search-data-source';

@Service()
export class ContactSearchSource extends SearchDataSource<Contact> {
  /**
   * With `requireSync`, the signal never starts as undefined, but creation throws if the contact
   * list doesn't emit at once on subscription.
   */
  protected readonly records = toSignal(inject(UserService).getContactList(), { requireSync: true });

  displayValue(contact: Contact): string {
    return contactDisplayName(contact);
  }
}
