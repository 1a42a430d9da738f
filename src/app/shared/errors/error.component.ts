import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ErrorDisplay } from './error-display';
import { ErrorTextComponent } from './error-text.component';

/** An error on a page from which a known customer goes on to the login page. */
@Component({
  selector: 'app-error',
  imports: [ErrorTextComponent, RouterLink],
  template: `
    <app-error-text [error]="shownError()" [explainedCode]="explainedCode()">
      <a slot="login" routerLink="/login" rel="nofollow">Login</a>
      <ng-content />
    </app-error-text>
  `,
  styleUrl: './error-display.scss',
  host: { class: 'notice notice-error', role: 'alert' },
})
export class ErrorComponent extends ErrorDisplay {}
