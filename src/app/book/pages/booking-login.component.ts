import { Component, inject } from '@angular/core';
import { BookingPage } from './booking-page';

/** Lets a visitor who already has an account sign in without leaving the booking. */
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
