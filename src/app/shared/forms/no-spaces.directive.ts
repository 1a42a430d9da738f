import { Directive } from '@angular/core';
import { FilteredInput } from './filtered-input';

/** Makes a field take no spaces, which come along when a number is copied. */
@Directive({ selector: 'input[appNoSpaces]' })
export class NoSpacesDirective extends FilteredInput {
  protected readonly leftOut = /\s/g;
}
