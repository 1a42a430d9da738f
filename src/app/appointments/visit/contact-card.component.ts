import { Component, input } from '@angular/core';
import type { Visit } from '../../core/records/job';
import { ContactFactsComponent } from '../../shared/widgets/contact-facts.component';

/** Shows the contact of a shared account for whom the work is done. The card is hidden if there is none. */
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
