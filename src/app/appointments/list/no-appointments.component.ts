import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faCalendarPlus } from '@fortawesome/free-solid-svg-icons';

/** Stands in place of an empty list, whose sentence goes inside. */
@Component({
  selector: 'app-no-appointments',
  imports: [FaIconComponent, MatButton, RouterLink],
  template: `
    <fa-icon [icon]="icon" />
    <p><ng-content /></p>
    <a matButton="filled" class="accent" routerLink="/book">Book appointment</a>
  `,
  host: { class: 'card empty-state' },
})
export class NoAppointmentsComponent {
  protected readonly icon = faCalendarPlus;
}
