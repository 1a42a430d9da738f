/*
 * Shows the choices as checkboxes and rebuilds the whole value from `choices` at each change, then
 * emits `picked`.
 */
import { Component, input, model, output } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';

/** A question with any number of answers. The value holds them in the order in which they are offered. */
@Component({
  selector: 'app-multiple-choice',
  template: `
    <fieldset>
      <legend>{{ question() }}</legend>
      <div class="choices">
        @for (choice of choices(); track choice) {
          <label class="choice">
            <input type="checkbox" [checked]="value().includes(choice)" (change)="toggle(choice)" />
            <span>{{ choice }}</span>
          </label>
        }
      </div>
    </fieldset>
  `,
  styles: `
    .choices {
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 15rem), 1fr));
    }
  `,
})
export class MultipleChoiceComponent implements FormValueControl<readonly string[]> {
  readonly value = model<readonly string[]>([]);
  readonly question = input.required<string>();
  readonly choices = input.required<readonly string[]>();
  readonly picked = output();

  protected toggle(toggled: string): void {
    // Flips the toggled choice and keeps the others. With A, B and C offered and C chosen,
    // toggling A gives A and C, in that order.
    const isChosen = (choice: string) => this.value().includes(choice) !== (choice === toggled);
    // Filtering the offered choices also drops an answer that is no longer offered.
    this.value.set(this.choices().filter(isChosen));
    this.picked.emit();
  }
}
