import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { describePage } from '../../shared/page-description';

/**
 * The home page. The built start page holds a copy of it, which shows before the client has come: so it does without
 * the icon set and the kit's buttons, and nothing in it may depend on who looks at it.
 */
@Component({
  selector: 'app-main',
  imports: [RouterLink],
  template: `
    <h1 class="visually-hidden">Vidadi</h1>
    <nav aria-label="Start">
      <img src="images/vidadi-logo-stacked-white.svg" alt="Logo" width="172" height="150" />
      <a class="quote" routerLink="/book/newuser">Get a free quote</a>
      <a routerLink="/login">
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <circle cx="12" cy="12" r="12" />
          <path d="M7 12h10m-4-4 4 4-4 4" />
        </svg>
        Login
      </a>
    </nav>
    <div class="street" style="background-image: url('images/home-hero.svg')"></div>
  `,
  styleUrl: './main.component.scss',
  host: { class: 'on-brand' },
})
export class MainComponent {
  constructor() {
    describePage('Vidadi');
  }
}
