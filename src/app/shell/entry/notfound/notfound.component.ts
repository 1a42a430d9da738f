import { Component, inject } from '@angular/core';
import { SETTINGS } from '../../../core/settings';
import { describePage } from '../../../shared/page-description';

/** The end of every address that leads nowhere. */
@Component({
  selector: 'app-notfound',
  template: `
    <section id="notFound" class="on-brand">
      <h1>404</h1>
      <h2>
        Oops! Something isn't right.
        <span>This page doesn't exist.</span>
      </h2>
    </section>
  `,
  styles: `
    section {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      min-height: calc(100svh - var(--vidadi-header-height));
      padding: var(--vidadi-space-xl) var(--vidadi-space);
      text-align: center;
    }

    h1 {
      margin-bottom: var(--vidadi-space-l);
      font-size: clamp(7rem, 28vw, 14rem);
      line-height: 1;
      letter-spacing: -0.05em;
    }

    span {
      display: block;
      margin-top: var(--vidadi-space-xl);
    }
  `,
})
export class NotfoundComponent {
  constructor() {
    describePage('Vidadi - Page Not Found');
    const { app, local } = inject(SETTINGS);
    // The web site has a page of its own for this. A host that answers with the client again is not asked twice.
    if (!app && !local && !startedHere()) location.assign('/notfound');
  }
}

function startedHere(): boolean {
  const [start] = performance.getEntriesByType('navigation');
  return !start || new URL(start.name).pathname === '/notfound';
}
