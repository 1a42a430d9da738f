/*
 * Shows a fixed notice with links to the appointments and to booking. It takes no input and
 * charges nothing itself: the amount is plain text in the template, so it has to be edited here if
 * the fee changes.
 */
import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { describePage } from '../../shared/page-description';

/** Tells a customer who has cancelled late what that costs, and offers a new appointment. */
@Component({
  selector: 'app-cancel-fee',
  imports: [MatButton, RouterLink],
  template: `
    <section class="page-small">
      <h1>Cancellation fee</h1>
      <div class="card">
        <p>You have been charged a $50 cancellation fee. Would you like to book another appointment?</p>
        <div class="button-row">
          <a matButton="outlined" routerLink="/appointments">No Thanks</a>
          <a matButton="filled" class="accent" routerLink="/book">Book Appointment</a>
        </div>
      </div>
    </section>
  `,
})
export class CancelFeeComponent {
  constructor() {
    describePage('Vidadi - Cancellation Fee');
  }
}
