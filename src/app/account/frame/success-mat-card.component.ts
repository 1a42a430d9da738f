import { Component } from '@angular/core';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faCheck } from '@fortawesome/free-solid-svg-icons';

/** Stands where something was changed, once that is saved. */
@Component({
  selector: 'app-success-mat-card',
  imports: [FaIconComponent],
  template: `<fa-icon [icon]="icons.done" /> <strong><ng-content>Saved!</ng-content></strong>`,
  host: { class: 'chip chip-success' },
})
export class SuccessMatCardComponent {
  protected readonly icons = { done: faCheck };
}
