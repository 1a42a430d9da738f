import { Directive } from '@angular/core';
import { FilteredInput } from './filtered-input';

/** Makes a field take digits only: "98104-1234 " becomes 98104 where five fit. */
@Directive({ selector: 'input[appDigitsOnly]' })
export class DigitsOnlyDirective extends FilteredInput {
  protected readonly leftOut = /\D/g;
}
