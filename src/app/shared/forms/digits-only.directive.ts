import { Directive } from '@angular/core';
import { FilteredInput } from './filtered-input';

/** Lets a field accept only digits: a pasted "98104-1234 " becomes 98104 if the field has room for five. */
@Directive({ selector: 'input[appDigitsOnly]' })
export class DigitsOnlyDirective extends FilteredInput {
  protected readonly unwanted = /\D/g;
}
