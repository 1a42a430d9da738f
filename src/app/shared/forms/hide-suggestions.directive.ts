import { Directive, inject } from '@angular/core';
import { MatAutocompleteTrigger } from '@angular/material/autocomplete';

/**
 * Closes a field's list when the focus goes on to another field. Material does that for the Tab key only, but phones
 * have buttons of their own for the next field, which send no key: the list would cover the field that follows.
 */
@Directive({
  selector: 'input[matAutocomplete]',
  host: { '(blur)': 'hideAfter($event)' },
})
export class HideSuggestionsDirective {
  private readonly trigger = inject(MatAutocompleteTrigger);

  protected hideAfter({ target, relatedTarget }: FocusEvent): void {
    // A press on the list itself gives the focus to nothing, or to the dialog around the field.
    if (relatedTarget instanceof Node && !relatedTarget.contains(target as Node)) this.trigger.closePanel();
  }
}
