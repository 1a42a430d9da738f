/*
 * Shows a search field above the categories and reports the one that is pressed. Typing changes
 * `searchQuery`, and `filteredList` follows from it and from the categories passed in. The choice
 * itself is held by the parent, which gets it through `selectCategory` and hands it back through
 * `selected`.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { MatFormField, MatLabel, MatPrefix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faMagnifyingGlass } from '@fortawesome/free-solid-svg-icons/faMagnifyingGlass';
import type { DiagCategory } from '../../core/records/diagnosis';
import { IconComponent } from '../../shared/widgets/icon.component';
import { searchCategories } from './category-search';
import { DiagChoiceComponent } from './diag-choice.component';

/** Asks the customer which kind of problem the car has. */
@Component({
  selector: 'app-diag-categories',
  imports: [DiagChoiceComponent, IconComponent, MatFormField, MatInput, MatLabel, MatPrefix],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>Search for your issue</mat-label>
      <app-icon matPrefix [icon]="icons.search" />
      <input #field matInput type="search" [value]="searchQuery()" (input)="searchQuery.set(field.value)" />
    </mat-form-field>
    <div class="choices">
      @for (category of filteredList(); track category.id) {
        <app-diag-choice [selected]="category === selected()" (choose)="selectCategory.emit(category)">
          {{ category.text }}
        </app-diag-choice>
      } @empty {
        <p class="notice" role="status">No search results found. Please try again!</p>
      }
    </div>
  `,
  styles: `
    [matPrefix] {
      padding-inline: var(--vidadi-space);
      color: var(--mat-sys-on-surface-variant);
    }
  `,
  host: { class: 'stack' },
})
export class DiagCategoriesComponent {
  readonly categories = input.required<readonly DiagCategory[]>();
  /**
   * Compared by identity, so it has to be the same object as in `categories`. A copy with the same
   * id would not be marked.
   */
  readonly selected = input<DiagCategory>();
  readonly selectCategory = output<DiagCategory>();

  protected readonly searchQuery = signal('');
  /**
   * An empty search returns the whole list, so the notice about no results then appears only if
   * `categories` is empty.
   */
  protected readonly filteredList = computed(() => searchCategories(this.categories(), this.searchQuery()));
  protected readonly icons = { search: faMagnifyingGlass };
}
