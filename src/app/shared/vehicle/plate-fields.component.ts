/*
 * Shows a plate number field and a state list side by side, bound to a form that the host owns.
 * The host builds that form, applies `plateRules` in its schema and passes the field tree in, so
 * values and validity live with the host and this component keeps no copy. Clicks and state
 * choices go back as outputs without a value; the host reads the form for the current plate.
 */
import { Component, input, output } from '@angular/core';
import { FieldTree, FormField, required, SchemaPathTree } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import type { UserData } from '../../core/records/user-data';

/** A plate and the state that issued it. */
export interface Plate {
  readonly license: string;
  readonly state: string;
}

/** An empty plate. It proposes the state in which the user lives. */
export const emptyPlate = ({ state = '' }: UserData): Plate => ({ license: '', state });

/**
 * Must run inside the host's form schema, because the component itself adds no rules. An empty
 * string counts as missing for both fields.
 */
export function plateRules(path: SchemaPathTree<Plate>): void {
  required(path.license);
  required(path.state);
}

@Component({
  selector: 'app-plate-fields',
  imports: [FormField, MatError, MatFormField, MatInput, MatLabel, MatOption, MatSelect],
  template: `
    <mat-form-field>
      <mat-label>{{ labels().license }}</mat-label>
      <input
        matInput
        class="capitals"
        autocomplete="off"
        placeholder="ABC1234"
        [formField]="fields().license"
        (click)="licenseClick.emit()"
      />
      <mat-error>{{ missing().license }}</mat-error>
    </mat-form-field>
    <mat-form-field>
      <mat-label>{{ labels().state }}</mat-label>
      <mat-select [formField]="fields().state" (selectionChange)="stateChange.emit()">
        @for (state of states; track state.value) {
          <mat-option [value]="state.value">{{ state.label }}</mat-option>
        }
      </mat-select>
      <mat-error>{{ missing().state }}</mat-error>
    </mat-form-field>
  `,
  styleUrl: './capitals.scss',
  host: { class: 'form-row' },
})
export class PlateFieldsComponent {
  readonly fields = input.required<FieldTree<Plate>>();
  /**
   * Uses the shape of a plate for texts: `license` and `state` hold the two captions here.
   */
  readonly labels = input.required<Plate>();
  /** The errors of the fields while they are empty. */
  readonly missing = input.required<Plate>();
  readonly licenseClick = output();
  /**
   * Fires when the user picks a state, not when code sets the field.
   */
  readonly stateChange = output();

  protected readonly states = SELECT_LISTS.states;
}
