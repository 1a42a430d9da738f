/*
 * Renders one empty, identified element per card field, plus error texts and a notice when loading
 * is slow. `CardForm` finds these elements by id, so they must be on the page before it creates
 * the fields. Tracking by id keeps them, and the gateway's content, when errors change.
 */
import { Component, input } from '@angular/core';
import type { CardForm } from './card-form';

/**
 * Contains the places into which the gateway puts its fields. Projected content comes first: the field for the
 * cardholder's name.
 */
@Component({
  selector: 'app-card-fields',
  template: `
    <div role="status">
      @if (form().isSlow()) {
        <div class="notice">
          This is taking longer than usual. You can also call us at
          <a [href]="'tel:+1' + form().supportPhone.replaceAll('-', '')">{{ form().supportPhone }}</a>
          to give payment over the phone.
        </div>
      }
    </div>
    <div class="fields form-row">
      <div><ng-content /></div>
      @for (field of form().fields(); track field.id) {
        <div>
          <div class="hosted-field" [class.invalid]="field.error" [id]="field.id"></div>
          @if (field.error) {
            <p class="field-error">{{ field.error }}</p>
          }
        </div>
      }
    </div>
  `,
  styleUrl: './card-fields.component.scss',
})
export class CardFieldsComponent {
  /**
   * Has to be the same instance that the surrounding form prepares, since the ids differ between
   * instances.
   */
  readonly form = input.required<CardForm>();
}
