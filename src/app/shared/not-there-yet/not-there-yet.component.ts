import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { describePage } from '../page-description';

/** Stands at the addresses of pages that are still to be built. */
@Component({
  selector: 'app-not-there-yet',
  imports: [RouterLink],
  template: `
    <section class="page-narrow empty-state">
      <h1>This page is not there yet</h1>
      <p>We are still building this part of Vidadi.</p>
      <a routerLink="/">Back to the home page</a>
    </section>
  `,
})
export class NotThereYetComponent {
  constructor() {
    describePage('Vidadi');
  }
}
