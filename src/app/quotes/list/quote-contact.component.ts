import { Component, computed, input } from '@angular/core';
import type { JobRequest } from '../../core/records/job';
import { fullName } from '../../shared/pipes/full-name.pipe';

/** Whom a quote is for, where an account has several contacts. */
@Component({
  selector: 'app-quote-contact',
  template: `
    <h3>Contact Info</h3>
    <dl class="facts">
      <div>
        <dt>Name:</dt>
        <dd>{{ name() }}</dd>
      </div>
      <div>
        <dt>Phone:</dt>
        <dd>{{ quote().userPhone }}</dd>
      </div>
      <div>
        <dt>Email:</dt>
        <dd>{{ quote().userEmail }}</dd>
      </div>
    </dl>
  `,
  host: { class: 'stack', '[hidden]': '(quote().contactId ?? 0) < 1' },
})
export class QuoteContactComponent {
  readonly quote = input.required<JobRequest>();

  protected readonly name = computed(() => {
    const { userFirstName: firstName, userLastName: lastName } = this.quote();
    return fullName({ firstName, lastName });
  });
}
