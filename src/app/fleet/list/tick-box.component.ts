import { Component, input, output } from '@angular/core';

/** The cell with the box that marks a row of a table, or all of them. */
@Component({
  selector: 'td[appTickBox]',
  template: `
    <label>
      <input
        #box
        type="checkbox"
        [attr.aria-label]="name()"
        [disabled]="disabled()"
        [checked]="ticked() === true"
        [indeterminate]="ticked() === 'some'"
        (change)="pressed.emit(box.checked)"
      />
    </label>
  `,
  styles: `
    :host(.box) {
      width: 36px;
      padding: 0;
    }

    label {
      display: grid;
      width: 36px;
      height: 36px;
      place-content: center;
      cursor: pointer;
    }

    input {
      width: 18px;
      height: 18px;
      margin: 0;
      accent-color: var(--mat-sys-primary);
      cursor: inherit;
    }
  `,
  host: { class: 'box' },
})
export class TickBoxComponent {
  /** What a press on it does. */
  readonly name = input.required<string>();
  readonly ticked = input.required<boolean | 'some'>();
  readonly disabled = input(false);
  readonly pressed = output<boolean>();
}
