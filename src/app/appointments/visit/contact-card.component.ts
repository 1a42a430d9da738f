import { Component, computed, input } from '@angular/core';
import type { Job, JobRequest } from '../../core/records/job';
import { fullName } from '../../shared/pipes/full-name.pipe';

/** The contact of a shared account whom the work is done for. Hides where there is none. */
@Component({
  selector: 'app-contact-card',
  template: `
    <h2>Contact Info</h2>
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
  host: { class: 'card', '[hidden]': 'hasNoContact()' },
})
export class ContactCardComponent {
  readonly visit = input.required<Job | JobRequest>();

  protected readonly hasNoContact = computed(() => (this.visit().contactId ?? 1) < 1);
  protected readonly name = computed(() => {
    const { userFirstName: firstName, userLastName: lastName } = this.visit();
    return fullName({ firstName, lastName });
  });
}
