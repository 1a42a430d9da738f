/*
 * Draws a check mark with a text that reads "Saved!" unless the host projects its own, such as
 * "Added Discount!". The focus directive is attached to the host element, so users of the card
 * need not add it.
 */
import { Component } from '@angular/core';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';

/** Shows beside a setting that its change is saved. */
@Component({
  selector: 'app-success-mat-card',
  imports: [IconComponent],
  template: `<app-icon [icon]="icons.done" /> <strong><ng-content>Saved!</ng-content></strong>`,
  host: { class: 'chip chip-success' },
  hostDirectives: [TakesFocusDirective],
})
export class SuccessMatCardComponent {
  protected readonly icons = { done: faCheck };
}
