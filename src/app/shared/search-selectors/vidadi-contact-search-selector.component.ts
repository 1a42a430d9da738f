import { Component } from '@angular/core';
import type { Contact } from '../../core/records/user-data';
import { SearchSelectorBase, searchSelectorParts } from './search-selector-base';

@Component({
  selector: 'app-vidadi-contact-search-selector',
  imports: searchSelectorParts,
  templateUrl: './search-selector.html',
  styleUrl: './search-selector.scss',
})
export class VidadiContactSearchSelectorComponent extends SearchSelectorBase<Contact> {
  readonly label = 'Contact';
}
