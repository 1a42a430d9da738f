/*
 * A search field for contacts, whose behavior comes from the base class and whose entries come
 * from the `dataSource` input.
 */
import { Component, inject } from '@angular/core';
import type { Contact } from '../../core/records/user-data';
import { UserService } from '../../core/user/user.service';
import { SearchSelectorBase, searchSelectorParts } from './search-selector-base';

/**
 * `focusin` bubbles, unlike `focus`, so the host hears it from the inner input. Contacts are thus
 * requested when the user enters the field, not when it is rendered.
 */
@Component({
  selector: 'app-vidadi-contact-search-selector',
  imports: searchSelectorParts,
  templateUrl: './search-selector.html',
  styleUrl: './search-selector.scss',
  host: { '(focusin)': 'userService.loadMissingContacts()' },
})
export class VidadiContactSearchSelectorComponent extends SearchSelectorBase<Contact> {
  protected readonly userService = inject(UserService);

  readonly label = 'Contact';
}
