import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { describePage } from '../../shared/page-description';

/**
 * The home page. The build draws a copy of it into the start page, which is shown before the client has loaded. So this
 * component does without icons and buttons of other components, and looks the same for everybody.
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
