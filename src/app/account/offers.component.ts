import { Component } from '@angular/core';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faHandshake } from '@fortawesome/free-solid-svg-icons';
import { describePage } from '../shared/page-description';

/** Announces the partner programme. */
@Component({
  selector: 'app-offers',
  imports: [FaIconComponent],
  template: `
    <section class="page-narrow">
      <div class="card empty-state">
        <fa-icon [icon]="icons.partners" />
        <h1>Vidadi Partner Program</h1>
        <p>Coming Soon!</p>
      </div>
    </section>
  `,
})
export class OffersComponent {
  protected readonly icons = { partners: faHandshake };

  constructor() {
    describePage('Vidadi');
  }
}
