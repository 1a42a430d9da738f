import { Component, computed, input } from '@angular/core';
import type { Visit } from '../../core/records/job';
import { fullName } from '../pipes/full-name.pipe';

/** The contact of a shared account whom the work is done for. */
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

  protected readonly name = computed(() => {
    const { userFirstName: firstName, userLastName: lastName } = this.visit();
    return fullName({ firstName, lastName });
  });
}
