import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faCalendarPlus } from '@fortawesome/free-solid-svg-icons/faCalendarPlus';
import { IconComponent } from '../../shared/widgets/icon.component';

/** Replaces an empty list. The host projects a sentence that says what is empty. */
@Component({
  selector: 'app-no-appointments',
  imports: [IconComponent, MatButton, RouterLink],
  template: `
    <app-icon [icon]="icon" />
    <p><ng-content /></p>
    <a matButton="filled" class="accent" routerLink="/book">Book appointment</a>
  `,
  host: { class: 'card empty-state' },
})
export class NoAppointmentsComponent {
  protected readonly icon = faCalendarPlus;
}
