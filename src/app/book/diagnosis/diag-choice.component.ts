/*
 * Draws an answer as a button, with its text projected from the parent. A press changes nothing
 * here: the icon and `aria-pressed` follow `selected`, which the parent has to set.
 */
import { Component, input, output } from '@angular/core';
import { faSquare } from '@fortawesome/free-regular-svg-icons/faSquare';
import { faAngleRight } from '@fortawesome/free-solid-svg-icons/faAngleRight';
import { faSquareCheck } from '@fortawesome/free-solid-svg-icons/faSquareCheck';
import { IconComponent } from '../../shared/widgets/icon.component';

/** One answer to a question of the diagnosis. A press on it leads to the next question. */
@Component({
  selector: 'app-diag-choice',
  imports: [IconComponent],
  template: `
    <button class="choice" type="button" [attr.aria-pressed]="selected()" (click)="choose.emit()">
      <app-icon [icon]="selected() ? icons.chosen : icons.open" />
      <span><ng-content /></span>
      <app-icon [icon]="icons.next" />
    </button>
  `,
})
export class DiagChoiceComponent {
  readonly selected = input(false);
  /**
   * Emits on a press even if the answer is already selected, so a customer can confirm it and go
   * on.
   */
  readonly choose = output();

  protected readonly icons = { chosen: faSquareCheck, open: faSquare, next: faAngleRight };
}
