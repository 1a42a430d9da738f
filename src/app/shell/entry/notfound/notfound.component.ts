import { Component, inject } from '@angular/core';
import { SETTINGS } from '../../../platform/settings';
import { describePage } from '../../../shared/page-description';

/** Shown for every address that leads nowhere. */
@Component({
  selector: 'app-notfound',
  template: `
    <section id="notFound" class="page">
      <h1>404</h1>
      <h2>Oops! Something isn't right.</h2>
      <p>This page doesn't exist.</p>
    </section>
  `,
  styles: `
    section {
      align-items: center;
      justify-content: center;

      // Reaches down to the pictures above the footer.
      min-height: calc(100svh - var(--vidadi-page-top) - 160px);
      text-align: center;
    }

    h1 {
      color: var(--mat-sys-primary);
      font-size: min(12rem, 30vw);
      line-height: 1;
      letter-spacing: -0.05em;
    }
  `,
})
export class NotfoundComponent {
  constructor() {
    describePage('Vidadi - Page Not Found');
    const { app, local } = inject(SETTINGS);
    // The web site has its own page for this. If the host answers that address with the client again, the client
    // doesn't ask a second time.
    if (!app && !local && !startedHere()) location.assign('/notfound');
  }
}

function startedHere(): boolean {
  const [start] = performance.getEntriesByType('navigation');
  return !start || new URL(start.name).pathname === '/notfound';
}
