import { Component, input } from '@angular/core';
import type { JobRequest } from '../../core/records/job';
import { ContactFactsComponent } from '../../shared/widgets/contact-facts.component';

/** Shows for whom a quote is, if the account has several contacts. */
@Component({
  selector: 'app-quote-contact',
  imports: [ContactFactsComponent],
  template: `
    <h3>Contact Info</h3>
    <app-contact-facts [visit]="quote()" />
  `,
  host: { class: 'stack', '[hidden]': '(quote().contactId ?? 0) < 1' },
})
export class QuoteContactComponent {
  readonly quote = input.required<JobRequest>();
}
