/*
 * Shows a search field and passes its text to the host through the two-way `text`. The component
 * does no filtering: the host reads `text` and decides what matches.
 */
import { Component, input, model } from '@angular/core';
import { MatFormField, MatLabel, MatPrefix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faMagnifyingGlass } from '@fortawesome/free-solid-svg-icons/faMagnifyingGlass';
import { IconComponent } from '../../shared/widgets/icon.component';

/** Filters a list while the user types. The label always stays visible, unlike the placeholder. */
@Component({
  selector: 'app-search-box',
  imports: [IconComponent, MatFormField, MatInput, MatLabel, MatPrefix],
  template: `
    <mat-form-field subscriptSizing="dynamic" floatLabel="always">
      <app-icon matPrefix [icon]="icons.search" />
      <mat-label>{{ name() }}</mat-label>
      <input
        #field
        matInput
        type="search"
        autocomplete="off"
        [placeholder]="hint()"
        [value]="text()"
        (input)="text.set(field.value)"
      />
    </mat-form-field>
  `,
  styles: `
    :host {
      display: block;
    }

    mat-form-field {
      margin: 0;
    }

    app-icon {
      padding-inline: var(--vidadi-space);
      color: var(--mat-sys-on-surface-variant);
    }
  `,
})
export class SearchBoxComponent {
  readonly name = input('Filter');
  readonly hint = input.required<string>();
  /**
   * Changes with each input event, without a delay, so whatever the host computes from it runs
   * again for each typed letter. The text is passed on as typed, including spaces and capitals;
   * `isFound`, for example, trims it and ignores case itself.
   */
  readonly text = model.required<string>();

  protected readonly icons = { search: faMagnifyingGlass };
}
