import { Component, input } from '@angular/core';
import type { Visit } from '../../core/records/job';
import { ContactFactsComponent } from '../../shared/widgets/contact-facts.component';

/** The contact of a shared account whom the work is done for. Hides where there is none. */
@Component({
  selector: 'app-contact-card',
  imports: [ContactFactsComponent],
  template: `
    <h2>Contact Info</h2>
    <app-contact-facts [visit]="visit()" />
  `,
  host: { class: 'card', '[hidden]': '(visit().contactId ?? 1) < 1' },
})
export class ContactCardComponent {
  readonly visit = input.required<Visit>();
}
