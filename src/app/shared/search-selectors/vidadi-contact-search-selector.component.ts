import { Component } from '@angular/core';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatButtonModule } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import type { Contact } from '../../core/records/user-data';
import { SearchSelectorBase } from './search-selector-base';

@Component({
  selector: 'app-vidadi-contact-search-selector',
  imports: [FaIconComponent, MatAutocompleteModule, MatButtonModule, MatFormFieldModule, MatInputModule],
  templateUrl: './search-selector.html',
  styleUrl: './search-selector.scss',
})
export class VidadiContactSearchSelectorComponent extends SearchSelectorBase<Contact> {
  readonly label = 'Contact';
}
