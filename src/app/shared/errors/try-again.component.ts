import { Component, output } from '@angular/core';

/** The button that loads again what could not be loaded. It stands in the `<app-error>` that says so. */
@Component({
  selector: 'app-try-again',
  template: '<button type="button" class="link" (click)="pressed.emit()">Try again</button>',
  styles: ':host { display: block; }',
})
export class TryAgainComponent {
  readonly pressed = output();
}
