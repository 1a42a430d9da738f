/*
 * Lets a form ask for a region and a hub: `placeRules` holds the conditions for both fields, and
 * the component draws the selects and fills them from the organisation of the current role.
 * Choosing another region sets the hub to null, so a hub of the former region can't stay selected.
 * The component adds no rules itself, so the form's schema has to call `placeRules`.
 */
import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { disabled, FieldTree, FormField, required, SchemaPathTree } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { RoleService } from '../../core/session/role.service';

/** A region and one of its hubs, as a form holds them. */
export interface ChosenPlace {
  readonly region: number | null;
  readonly hub: number | null;
}

/**
 * `isRequired` is a function, so a form can make the choice compulsory or optional while it is
 * open.
 */
export function placeRules(path: SchemaPathTree<ChosenPlace>, isRequired: () => boolean): void {
  required(path.region, { when: isRequired });
  required(path.hub, { when: isRequired });
  // Signal forms don't validate a disabled field, so without a region the form reports the missing
  // region but not the missing hub.
  disabled(path.hub, { when: ({ valueOf }) => !valueOf(path.region) });
}

/** Asks for a region and a hub of the organisation in which the user has a role. */
@Component({
  selector: 'app-place-fields',
  imports: [FormField, MatError, MatFormField, MatLabel, MatOption, MatSelect],
  template: `
    <mat-form-field>
      <mat-label>{{ isQuestion() ? 'Select Region' : 'Region' }}</mat-label>
      <mat-select
        [placeholder]="isQuestion() ? '' : 'Select Region'"
        [formField]="fields().region"
        (selectionChange)="fields().hub().value.set(null)"
      >
        @for (region of regions(); track region.id) {
          <mat-option [value]="region.id">{{ region.name }}</mat-option>
        }
      </mat-select>
      <mat-error>You must select a region</mat-error>
    </mat-form-field>
    <mat-form-field>
      <mat-label>{{ isQuestion() ? 'Select Hub' : 'Hub' }}</mat-label>
      <mat-select [placeholder]="isQuestion() ? '' : 'Select Hub'" [formField]="fields().hub">
        @for (hub of hubs(); track hub.id) {
          <mat-option [value]="hub.id">{{ hub.name }}</mat-option>
        }
      </mat-select>
      <mat-error>You must select a hub</mat-error>
    </mat-form-field>
    @if (fields().region().value() && hubs().length === 0) {
      <p class="notice notice-warning" role="alert">No Hubs available in selected Region</p>
    }
  `,
  styles: `
    .notice {
      grid-column: 1 / -1;
    }
  `,
  host: { class: 'form-row' },
})
export class PlaceFieldsComponent {
  /**
   * Needs just these two field trees, so they can be part of a larger form.
   */
  readonly fields = input.required<{ readonly [Field in keyof ChosenPlace]: FieldTree<number | null> }>();
  /** Labels the fields "Select Region" and "Select Hub", like other fields around them. */
  readonly isQuestion = input(false, { transform: booleanAttribute });

  private readonly role = inject(RoleService).role;
  protected readonly regions = computed(() => this.role()?.organizationDetails?.regions ?? []);
  /**
   * With region 3 chosen, the hubs with `regionId` 3 remain. If none does, the template shows its
   * notice instead of leaving an empty list unexplained.
   */
  protected readonly hubs = computed(() => {
    const region = this.fields().region().value();
    return (this.role()?.organizationDetails?.hubs ?? []).filter(({ regionId }) => regionId === region);
  });
}
