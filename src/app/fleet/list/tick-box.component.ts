import { afterNextRender, Component, inject, Injector, input, output } from '@angular/core';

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
        (change)="press(box)"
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
  private readonly injector = inject(Injector);

  /** The name for screen readers, which says what a press does. */
  readonly name = input.required<string>();
  readonly ticked = input.required<boolean | 'some'>();
  readonly disabled = input(false);
  readonly pressed = output<boolean>();

  protected press(box: HTMLInputElement): void {
    this.pressed.emit(box.checked);
    // The browser has already changed the box. If `ticked` stays the same, Angular would not change it back.
    const write = () => {
      box.checked = this.ticked() === true;
      box.indeterminate = this.ticked() === 'some';
    };
    afterNextRender({ write }, { injector: this.injector });
  }
}
