/*
 * Shows a fixed card that announces the programme as coming soon, without requesting any data.
 */
import { Component } from '@angular/core';
import { faHandshake } from '@fortawesome/free-solid-svg-icons/faHandshake';
import { describePage } from '../shared/page-description';
import { IconComponent } from '../shared/widgets/icon.component';

/** Announces the partner programme. */
@Component({
  selector: 'app-offers',
  imports: [IconComponent],
  template: `
    <section class="page-narrow">
      <div class="card empty-state">
        <app-icon [icon]="icons.partners" />
        <h1>Vidadi Partner Program</h1>
        <p>Coming Soon!</p>
      </div>
    </section>
  `,
})
export class OffersComponent {
  /**
   * A template can reach only members of its class, so the imported icon is exposed through this
   * field.
   */
  protected readonly icons = { partners: faHandshake };

  constructor() {
    describePage('Vidadi');
  }
}
