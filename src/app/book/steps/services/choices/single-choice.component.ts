import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, model, output, TemplateRef } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';

/** A question with a single answer. A template inside the component is shown below the chosen answer. */
@Component({
  selector: 'app-single-choice',
  imports: [NgTemplateOutlet],
  template: `
    <fieldset>
      <legend>{{ question() }}</legend>
      <div class="choices">
        @for (choice of choices(); track choice) {
          <label class="choice">
            <input
              type="radio"
              [name]="name()"
              [checked]="choice === value()"
              (change)="value.set(choice)"
              (click)="picked.emit()"
            />
            <span>{{ captionOf()(choice) }}</span>
          </label>
          @if (choice === value() && followUp(); as template) {
            <ng-container [ngTemplateOutlet]="template" />
          }
        }
      </div>
    </fieldset>
  `,
})
export class SingleChoiceComponent<Choice> implements FormValueControl<Choice | undefined> {
  readonly value = model<Choice>();
  /** The name of the radio buttons. Each question needs another one. A form field sets its own. */
  readonly name = input('choice');
  readonly question = input.required<string>();
  readonly choices = input.required<readonly Choice[]>();
  readonly captionOf = input<(choice: Choice) => string>(String);
  /** Emits at each press on an answer, even on the chosen one. */
  readonly picked = output();

  protected readonly followUp = contentChild(TemplateRef);
}
