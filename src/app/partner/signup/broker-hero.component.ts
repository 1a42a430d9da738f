import { Component, input } from '@angular/core';
import type { CompanyDetails } from '../membership/membership';

/** The top of a broker's page. Projected content tells the visitor what to do. */
@Component({
  selector: 'app-broker-hero',
  template: `
    <div class="words">
      <div class="logos">
        <img src="images/vidadi-primary-logo.png" alt="Vidadi" width="527" height="144" />
        @if (company(); as company) {
          <img [src]="company.imgUrl" [alt]="company.name" />
        }
      </div>
      <h1>{{ title() }}</h1>
      <h2>The Benefit of Efficiency For {{ company()?.name }}</h2>
      <ng-content />
    </div>
    <div class="street" style="background-image: url('images/home-hero.svg')"></div>
  `,
  styleUrl: './broker-hero.component.scss',
  host: { class: 'on-brand' },
})
export class BrokerHeroComponent {
  readonly title = input.required<string>();
  /** The broker, which is loaded after the page has opened. */
  readonly company = input<CompanyDetails | null>(null);
}
