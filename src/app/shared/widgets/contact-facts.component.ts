/*
 * Lists name, phone and email from the user fields of a visit. Phone and email go to the template
 * as they are, while the name is put together first.
 */
import { Component, computed, input } from '@angular/core';
import type { Visit } from '../../core/records/job';
import { fullName } from '../pipes/full-name.pipe';

/** Shows the contact of a shared account for whom the work is done. */
@Component({
  selector: 'app-contact-facts',
  template: `
    <dl class="facts">
      <div>
        <dt>Name:</dt>
        <dd>{{ name() }}</dd>
      </div>
      <div>
        <dt>Phone:</dt>
        <dd>{{ visit().userPhone }}</dd>
      </div>
      <div>
        <dt>Email:</dt>
        <dd>{{ visit().userEmail }}</dd>
      </div>
    </dl>
  `,
  styles: ':host { display: contents }',
})
export class ContactFactsComponent {
  readonly visit = input.required<Visit>();

  /**
   * Renames the visit's fields to the names that fullName expects. The required input is read only
   * when the template asks for the name, not while the class is being constructed, when it has no
   * value yet.
   */
  protected readonly name = computed(() => {
    const { userFirstName: firstName, userLastName: lastName } = this.visit();
    return fullName({ firstName, lastName });
  });
}
