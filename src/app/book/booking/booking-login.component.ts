import { Component, inject } from '@angular/core';
import { BookingPage } from './booking-page';

/** Lets customers who began as visitors sign in on the way. */
@Component({
  selector: 'app-booking-login',
  template: `
    <p>
      Already a customer?
      <button type="button" class="link" (click)="page.login()">Login</button>
    </p>
  `,
})
export class BookingLoginComponent {
  protected readonly page = inject(BookingPage);
}
