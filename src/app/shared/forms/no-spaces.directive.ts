import { Directive } from '@angular/core';
import { FilteredInput } from './filtered-input';

/** Lets a field accept no spaces. A copied number often contains some. */
@Directive({ selector: 'input[appNoSpaces]' })
export class NoSpacesDirective extends FilteredInput {
  protected readonly unwanted = /\s/g;
}
